/*
 * Keeps levels as external objects inside generic elements, and finds them again in a document. A
 * new elevation passes from SetElevation to the regenerator under the same data id that
 * LevelReport names for the element's position, which is how dependents learn of it. Until
 * SetOwnerElement has stored an element, a level has no valid id and marks nothing. The lookups
 * share ToLevel, which passes over elements that carry something else.
 */
#include "RukView/ILevel.h"

#include <algorithm>

#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/Categories.h"
#include "ZundModel/TransactionSteps.h"
#include "ZundModel/UserTransaction.h"

ZUND_REGISTER_CLASS(ruk::ILevel)

namespace ruk
{
    namespace
    {
        // Runs when the static variables are initialised. The grid category is added only if
        // adding the level category answered true.
        [[maybe_unused]] const bool s_AreCategoriesAdded =
            zund::ICategoryLibrary::AddBuiltInCategory(BuiltInCategoryUniIdentities::BICU_NEW_ELEVATION, L"标高") &&
            zund::ICategoryLibrary::AddBuiltInCategory(BuiltInCategoryUniIdentities::BICU_NEW_GRID, L"轴网");

        RegenDataId GetElevationRdId(const ILevel& level)
        {
            // The kind is created once, on first use, and shared by all levels; the element id
            // tells them apart.
            static const int kind = zund::IRegeneratorDataIdCreator::CreateRegenDataId(L"Elevation", L"ILevel");
            return {level.GetElementId(), kind, -1};
        }

        class LevelReport final : public zund::IElementPositionReportComponent
        {
        public:
            explicit LevelReport(const ILevel& level) : m_Level(level) {}
            bool GetCoordinate3d(zund::Coordinate3d& out) const override
            {
                // A horizontal plane through the Z axis: an elevation of 3000 gives the origin (0,
                // 0, 3000).
                out.Set(zund::Vector3d(0, 0, m_Level.GetElevation()), zund::Vector3d::UnitX, zund::Vector3d::UnitY);
                return true;
            }
            bool GetHeight(double& out) const override { return out = m_Level.GetElevation(), true; }
            void ReportRegenDataIds(std::vector<RegenDataId>* ids) const override { ids->push_back(GetElevationRdId(m_Level)); }

        private:
            const ILevel& m_Level; // both live as long as the element
        };

        ILevel* ToLevel(zund::IElement* element)
        {
            auto* const generic = zund::ObjectCast<zund::IGenericElement>(element);
            return generic ? zund::ObjectCast<ILevel>(generic->GetExternalObject()) : nullptr;
        }

        std::vector<ILevel*> FindLevels(const zund::IDocument* document)
        {
            std::vector<ILevel*> levels;
            if (document)
                for (zund::IElement* const element : document->GetElementsByCategory(BuiltInCategoryUniIdentities::BICU_NEW_ELEVATION))
                    if (ILevel* const level = ToLevel(element))
                        levels.push_back(level);
            return levels;
        }
    } // namespace

    ILevel* ILevel::Create(zund::IDocument* document, const std::wstring& name, double elevation)
    {
        auto created = std::make_unique<ILevel>();
        // The pointer is taken before the move, which leaves the owning one empty.
        ILevel* const level = created.get();
        // Set directly, since there is no owner yet whose document could be told of a move.
        level->m_Elevation = elevation;
        zund::IGenericElement* const element = zund::IGenericElement::Create(document, std::move(created), GetClassId().GetGuid(),
                                                                             BuiltInCategoryUniIdentities::BICU_NEW_ELEVATION, zund::OrdinaryElement);
        if (!element)
            return nullptr;
        element->GetBasicInformation()->SetName(name);
        return level;
    }

    void ILevel::SetElevation(double elevation)
    {
        // An exact comparison, so setting the same value again causes neither a transaction step
        // nor a mark.
        if (elevation == m_Elevation)
            return;
        const zund::IDocument* const document = m_OwnerElement ? m_OwnerElement->GetDocument() : nullptr;
        // Has to come while the old elevation is still in place. Without an owner the document is
        // null here.
        zund::TransactionSteps::BeforeLevelMove(document);
        zund::AssignField(this, m_Elevation, elevation);
        if (document)
            document->GetRegenerator()->MarkByPlatform(GetElevationRdId(*this));
    }

    zund::ElementId ILevel::GetElementId() const
    {
        return m_OwnerElement ? m_OwnerElement->GetElementId() : zund::ElementId();
    }

    void ILevel::SetIsStorey(bool isStorey)
    {
        zund::AssignField(this, m_IsStorey, isStorey);
    }

    bool ILevel::SetOwnerElement(zund::IElement* element)
    {
        m_OwnerElement = element;
        // The report refers to this level and reads the elevation at each query, so it need not be
        // replaced when the level moves.
        if (element)
            element->SetPositionReportComponent(std::make_unique<LevelReport>(*this));
        return true;
    }

    void ILevel::ReportParents(zund::IElementParentReporter& reporter) const
    {
        zund::ElementUtils::ReportParents(m_OwnerElement, reporter);
    }

    std::vector<ILevel*> LevelUtils::GetLevels(zund::IDocument* document)
    {
        return FindLevels(document);
    }

    std::vector<ILevel*> LevelUtils::GetStoreyLevelsFromLowToHigh(const zund::IDocument* document)
    {
        std::vector<ILevel*> levels = FindLevels(document);
        // A level that is no storey answers an invalid storey id, and so does one without an
        // owner.
        std::erase_if(levels, [](const ILevel* level) { return !level->GetStoreyId().IsValid(); });
        // Stable, to keep creation order among equals: elevations 3000, 0, 0 become 0, 0, 3000
        // with the two zeros in their former order.
        std::ranges::stable_sort(levels, LowerLevelComparer());
        return levels;
    }

    ILevel* LevelUtils::GetLevelById(const zund::IDocument* document, const zund::ElementId& id)
    {
        return document ? ToLevel(document->GetElement(id)) : nullptr;
    }

    bool LevelUtils::GetLevelElevation(const zund::IDocument* document, const zund::ElementId& id, double& elevation)
    {
        const ILevel* const level = GetLevelById(document, id);
        // The comma makes the result true even for an elevation of 0. When no level is found, the
        // argument stays unchanged.
        return level && (elevation = level->GetElevation(), true);
    }
} // namespace ruk
