/*
 * Decides whether pipes, pipe fittings, wires, conduits and the tags on them are shown in a model
 * view, following the display settings of the view's document. An element leads to its system
 * type, and that to a discipline, which selects a branch in each of two trees: one of categories,
 * one of system types. The element is hidden if the matching node in either tree is switched off
 * for the view. Wherever a step finds nothing, be it settings, system type, discipline or node,
 * the element stays visible.
 */
#include "TavoModel/DocumentEventHandler/TavoModelViewElementVisibilityFilter.h"

#include <algorithm>

#include "IndependentTag/IIndependentTag.h"
#include "TavoCommonData/MEPDefinitions.h"
#include "TavoModelInterface/IDisplayPickFilterSettings.h"
#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/IMepSystem.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundFoundation/Text.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::TavoModelViewElementVisibilityFilter)

namespace tavo
{
    namespace
    {
        using Categories = TavoCategoryUniIdentities;
        using Nodes = std::vector<const IDisplayPickFilterTreeNode*>;

        // These are compared with the numbers that MEPDisciplineDefinition lists, so they have to
        // agree with them. 0 must stay free, as it stands for no discipline.
        constexpr int Hvac = 1;
        constexpr int Plumbing = 2;
        constexpr int Electrical = 3;

        bool IsElectrical(const UniIdentity& category)
        {
            return category == Categories::BICU_ELECTRICAL_WIRE || category == Categories::BICU_CONDUIT_CURVE;
        }

        bool IsFiltered(const UniIdentity& category)
        {
            return category == Categories::BICU_PIPE_CURVE || category == Categories::BICU_PIPE_FLEX_CURVR || category == Categories::BICU_PIPE_FITTING ||
                   IsElectrical(category);
        }

        const IMepSystemType* FindSystemType(const IElement& element, const UniIdentity& category)
        {
            // Stays invalid if the conversion fails, and the result is then null. Fittings are no
            // curves and have to be asked for their system in their own way.
            ElementId mepSystemId;
            if (category == Categories::BICU_PIPE_FITTING)
            {
                if (const IMepFitting* const fitting = TavoAndZundElementConverter::ToMepFitting(&element))
                    mepSystemId = fitting->GetMepSystemId();
            }
            else if (const IMepCurve* const curve = TavoAndZundElementConverter::ToMepCurve(&element))
                mepSystemId = curve->GetMepSystemId();
            const IElement* const systemElement = mepSystemId.IsValid() ? element.GetDocument()->GetElement(mepSystemId) : nullptr;
            const IMepSystem* const system = TavoAndZundElementConverter::ToMepSystem(systemElement);
            return system ? system->GetSystemType() : nullptr;
        }

        // 0 for one of no discipline.
        int GetDiscipline(MEPSystemClassification classification)
        {
            // Built on the first call and then reused, turning the lists per discipline into a
            // lookup by classification. emplace keeps what is there, so a classification listed
            // under two disciplines belongs to the first.
            static const std::map<MEPSystemClassification, int> disciplines = [] {
                std::map<MEPSystemClassification, int> all;
                for (const auto& [discipline, disciplineName] : MEPDisciplineDefinition::GetDisciplineNameList())
                    for (const auto& [known, name] : MEPSystemClassificationDefinition::GetAvailableSystemClassificationList(discipline))
                        all.emplace(known, discipline);
                return all;
            }();
            const auto found = disciplines.find(classification);
            return found == disciplines.end() ? 0 : found->second;
        }

        // The tree has a node for each discipline, from this one on: plumbing first, all others last.
        Nodes GetNodesOfDiscipline(const IDisplayPickFilterGroupTreeNode* tree, size_t first, int discipline)
        {
            const Nodes branches = tree ? tree->GetChildren() : Nodes();
            // All three branches must be there, or none is used. With first = 1 the tree needs at
            // least four children, and an empty result means that nothing gets hidden.
            if (branches.size() < first + 3)
                return {};
            // With first = 1, plumbing takes child 1, HVAC child 2 and anything else child 3. With
            // first = 0 these are 0, 1 and 2.
            const auto* const branch = ObjectCast<IDisplayPickFilterGroupTreeNode>(branches[first + (discipline == Plumbing ? 0 : discipline == Hvac ? 1 : 2)]);
            return branch ? branch->GetChildren() : Nodes();
        }

        // What no node stands for is shown.
        template <class Data, class IsMeant>
        bool IsShown(const Nodes& nodes, const ElementId& modelViewId, IsMeant isMeant)
        {
            for (const IDisplayPickFilterTreeNode* const node : nodes)
            {
                const auto* const data = node ? ObjectCast<Data>(node->GetNodeData()) : nullptr;
                // Nodes with another kind of data are passed over, and the first match decides.
                // State 0 in this view means shown; any other value hides.
                if (data && isMeant(data->GetValue()))
                    return node->GetDisplayState(modelViewId) == 0;
            }
            return true;
        }

        // Nodes of system types are labelled with a name and, behind the last blank, the key without its braces.
        bool EndsWithKey(std::wstring_view label, std::wstring_view key)
        {
            // Without a blank, rfind gives npos, and adding 1 wraps it to 0, so the whole label is
            // compared.
            label.remove_prefix(label.rfind(L' ') + 1);
            // A label may have small hex letters where the key has capitals, but not the other way
            // round. For the key {0A-F1}, both "Supply 0A-F1" and "Supply 0a-f1" match.
            const auto isSame = [](wchar_t a, wchar_t b) { return a == b || (b >= L'A' && b <= L'F' && a == b - L'A' + L'a'); };
            // Drops the first and last character of the key, so it has to come with both braces.
            return std::ranges::equal(label, key.substr(1, key.size() - 2), isSame);
        }
    } // namespace

    const std::wstring& TavoModelViewElementVisibilityFilter::GetStaticFilterName() const
    {
        // Static, because the caller gets a reference that must outlive the call.
        static const std::wstring name = L"TAVODocumentModelViewVisibilityFilter";
        return name;
    }

    void TavoModelViewElementVisibilityFilter::SetIsFilterEnabled(bool isEnabled)
    {
        AssignField(this, m_IsFilterEnabled, isEnabled);
    }

    bool TavoModelViewElementVisibilityFilter::IsElementVisible(IModelView* view, IElement* element) const
    {
        if (!view)
            return Warn(L"pModelView为空");
        if (!element)
            return Warn(L"pElement为空");
        if (!m_IsFilterEnabled)
            return true;
        const UniIdentity& category = element->GetBasicInformation()->GetCategoryUid();
        if (!IsFiltered(category))
        {
            const tag::IIndependentTag* const tag = tag::IndependentTagElementConverter::ToIndependentTag(element);
            if (!tag)
                return true;
            // A tag has no setting of its own and follows the element it points to. If that is a
            // tag as well, the call repeats until it reaches an element that is none.
            IElement* const pHostElement = element->GetDocument()->GetElement(tag->GetTargetElementId());
            return pHostElement ? IsElementVisible(view, pHostElement) : Warn(L"pHostElement为空");
        }

        const IDisplayPickFilterSettings* const settings = IDisplayPickFilterSettings::Get(view->GetDocument());
        const IDisplayPickFilterGroupTreeNode* const categoryTree = settings ? settings->GetTree(DisplayPickFilterTreeType::CategoryTree) : nullptr;
        const IMepSystemType* const systemType = categoryTree ? FindSystemType(*element, category) : nullptr;
        // Wires and conduits are electrical whatever their system's classification says, but they
        // too need a system type. Without one the discipline is 0 and the element is shown.
        const int discipline = !systemType ? 0 : IsElectrical(category) ? Electrical : GetDiscipline(systemType->GetSystemClassification());
        if (discipline == 0)
            return true;
        const ElementId viewId = view->GetElementId();
        // The category tree has another child ahead of its disciplines, hence the 1; the tree of
        // system types below starts with them at 0.
        if (!IsShown<IDisplayPickFilterTreeNodeUniIdentityData>(GetNodesOfDiscipline(categoryTree, 1, discipline), viewId,
                                                                [&](const UniIdentity& shown) { return shown == category; }))
            return false;
        // From here on settings and systemType can't be null: a discipline other than 0 needs a
        // system type, which is only looked for once the settings have given a category tree.
        const std::wstring key = systemType->GetProjectSettingRecordId().GetGuidString();
        return IsShown<IDisplayPickFilterTreeNodeStringData>(GetNodesOfDiscipline(settings->GetTree(DisplayPickFilterTreeType::SystemTypeTree), 0, discipline),
                                                             viewId, [&](const std::wstring& label) { return EndsWithKey(label, key); });
    }
} // namespace tavo
