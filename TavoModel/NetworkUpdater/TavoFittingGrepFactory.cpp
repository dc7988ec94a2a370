#include "TavoModel/NetworkUpdater/TavoFittingGrepFactory.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "RukView/ILevel.h"
#include "TavoModel/DebugModes.h"
#include "TavoModel/DocumentEventHandler/ServedDocument.h"
#include "TavoModelInterface/ConnectorUtils.h"
#include "TavoModelInterface/FittingPartTypeUtils.h"
#include "TavoModelInterface/ICableTrayFitting.h"
#include "TavoModelInterface/IConduitFitting.h"
#include "TavoModelInterface/IDuctFitting.h"
#include "TavoModelInterface/IPipeFitting.h"
#include "TavoModelInterface/InternalTavoElementUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoConstants.h"
#include "TavoModelInterface/TavoDocumentUtils.h"
#include "ZundModel/Family.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        // Of each curve at the vertex, away from it.
        std::vector<Vector3d> GetWaysOut(const MepNetworkVertex& vertex)
        {
            std::vector<Vector3d> ways;
            for (const MepNetworkEdge* const edge : vertex.GetEdges())
                ways.push_back(edge->GetStartVertex() == &vertex ? edge->GetDirection() : -edge->GetDirection());
            return ways;
        }

        double GetRoundedAngle(const Vector3d& first, const Vector3d& second)
        {
            constexpr double step = TavoConstants::TavoAngleRadianTolerance;
            return std::round(Vector3dUtils::GetAngle(first, second) / step) * step;
        }

        IMepFitting* CreateFitting(const IMepFittingType& type, const MepInstanceInput& input)
        {
            if (type.QueryObject(IPipeFittingType::ClassType()))
                return IPipeFitting::Create(input);
            if (type.QueryObject(IDuctFittingType::ClassType()))
                return IDuctFitting::Create(input);
            if (type.QueryObject(ICableTrayFittingType::ClassType()))
                return ICableTrayFitting::Create(input);
            if (type.QueryObject(IConduitFittingType::ClassType()))
                return IConduitFitting::Create(input);
            return nullptr;
        }

        void WriteSection(IConnector& connector, const MepNetworkSectionData& section)
        {
            if (section.GetSectionType() == SectionType::Round)
                ConnectorUtils::ModifyConnectorRadiusBindingParameter(&connector, section.GetDiameter() / 2);
            else if (section.GetSectionType() == SectionType::Rectangular)
                ConnectorUtils::ModifyConnectorWidthAndHeightBindingParameter(&connector, section.GetWidth(), section.GetHeight());
        }

        // What the fitting shows with its present sizes.
        OwnerPtr<IGraphicsNodeGroup> CopyGraphics(IMepFitting& fitting)
        {
            const auto* const instance = ObjectCast<IInstance>(std::as_const(fitting).GetOwnerElement());
            IRegenerator* const pRegenerator = instance ? instance->GetDocument()->GetRegenerator() : nullptr;
            if (!pRegenerator)
                return Warn(L"pRegenerator为空");
            const IGraphicsElementShapeComponent& symbol = *instance->GetSymbolGRepComponent();
            pRegenerator->RegenerateRegenData(symbol.GetGraphicsShapeRdId());
            const IGraphicsElementShape* const pGraphicsElementShape = symbol.GetGraphicsElementShape();
            if (!pGraphicsElementShape)
                return Warn(L"pGraphicsElementShape为空");
            OwnerPtr<IGraphicsNodeGroup> group = IGraphicsNodeGroup::Create();
            for (int i = 0; i < pGraphicsElementShape->GetChildrenCount(); ++i)
                if (const IGraphicsNode* const child = pGraphicsElementShape->GetChild(i))
                    group->AddChild(child->Clone());
            return group;
        }

        std::wstring Quote(const std::wstring& text)
        {
            std::wstring quoted = L"\"";
            for (const wchar_t character : text)
                if (character < 0x20)
                {
                    constexpr const wchar_t* digits = L"0123456789abcdef";
                    quoted += L"\\u00";
                    quoted += {digits[character >> 4 & 15], digits[character & 15]};
                }
                else
                {
                    if (character == L'"' || character == L'\\')
                        quoted += L'\\';
                    quoted += character;
                }
            return quoted + L'"';
        }

        template <class Item, class Write>
        std::wstring WriteList(const std::vector<Item>& items, Write write)
        {
            std::wstring list;
            for (const Item& item : items)
                list += (list.empty() ? L"" : L",") + write(item);
            return L"[" + list + L"]";
        }

        struct FittingTimes
        {
            uint32_t Create;
            std::vector<uint32_t> Updates;
        };

        std::vector<uint32_t> MeasureUpdates(IMepFitting& fitting)
        {
            const auto getSize = [] { return std::rand() % 50 + 10; };
            std::vector<uint32_t> times;
            for (int i = 0; i < 20; ++i)
            {
                const uint32_t start = GetTickCount();
                for (IConnector* const connector : ConnectorUtils::GetAllConnectors(fitting.GetOwnerElement()))
                    if (const OwnerPtr<ISectionData> section = connector ? connector->GetSectionData() : nullptr)
                        WriteSection(*connector, section->GetSectionType() == SectionType::Round ? MepNetworkSectionData(2 * getSize())
                                                                                                 : MepNetworkSectionData(getSize(), getSize()));
                if (CopyGraphics(fitting))
                    times.push_back(GetTickCount() - start);
            }
            return times;
        }
    } // namespace

    bool TavoFittingParameterKey::operator<(const TavoFittingParameterKey& other) const
    {
        return std::tie(SectionDatas, Angles) < std::tie(other.SectionDatas, other.Angles);
    }

    TavoFittingGrepFactory* TavoFittingGrepFactory::Get()
    {
        static TavoFittingGrepFactory factory;
        return &factory;
    }

    void TavoFittingGrepFactory::On(IDocumentEventArgs* args)
    {
        IDocument* const document = GetServedDocument(args);
        if (!document)
            return;
        if (args->GetEventKind() == 4)
            m_Templates.erase(document->GetRuntimeId());
        else if (args->GetEventKind() == 1 && PerformanceTest.IsOn)
            DoPerformanceTest(document);
    }

    Vector3d TavoFittingGrepFactory::GetSectionUp(const IDocument& document, const MepNetworkEdge& edge)
    {
        const ElementId& id = edge.GetModelCurveId().IsValid() ? edge.GetModelCurveId() : edge.GetCurveId();
        const IElement* const curve = document.GetElement(id);
        const std::vector<const IConnector*> connectors = ConnectorUtils::GetAllConnectors(curve);
        return connectors.empty() || !connectors.front() ? Vector3d::UnitZ : connectors.front()->GetCoordinate().GetY();
    }

    Coordinate3d TavoFittingGrepFactory::GetFittingFrame(const MepNetworkVertex& vertex)
    {
        const std::vector<Vector3d> ways = GetWaysOut(vertex);
        if (ways.size() < 2 || ways.size() > 4)
            return Coordinate3d(vertex.GetPosition(), Vector3d::UnitX, Vector3d::UnitY);
        const Vector3d x = ways.size() == 2 ? -ways[0] : ways[1];
        Vector3d y = ways.size() == 2 ? ways[1] : ways.size() == 3 ? -ways[2] : ways[3];
        if (Vector3dUtils::IsParallel(x, y, TavoConstants::TavoAngleRadianTolerance))
            y = Vector3dUtils::IsParallel(x, Vector3d::UnitZ, TavoConstants::TavoAngleRadianTolerance) ? Vector3d::UnitY : Vector3d::UnitZ;
        return Coordinate3d(vertex.GetPosition(), x, x.Cross(y).Cross(x));
    }

    // In a bend the width lies in its plane, whichever side of the curve that is.
    TavoFittingParameterKey TavoFittingGrepFactory::GetKey(const IDocument& document, const MepNetworkVertex& vertex)
    {
        TavoFittingParameterKey key;
        const Vector3d normal = GetFittingFrame(vertex).GetZ();
        const std::vector<Vector3d> ways = GetWaysOut(vertex);
        for (size_t i = 0; i < ways.size(); ++i)
        {
            const MepNetworkEdge& edge = *vertex.GetEdges()[i];
            MepNetworkSectionData section = edge.GetSectionData();
            const Vector3d up = GetSectionUp(document, edge);
            if (section.GetSectionType() == SectionType::Rectangular && std::abs(up.Dot(normal)) < std::abs(up.Cross(ways[i]).Dot(normal)))
                section = MepNetworkSectionData(section.GetHeight(), section.GetWidth());
            key.SectionDatas[static_cast<int32_t>(i)] = section;
        }
        if (ways.size() == 2 && !Vector3dUtils::IsParallel(ways[0], ways[1], TavoConstants::TavoAngleRadianTolerance))
            key.Angles[0] = GetRoundedAngle(-ways[0], ways[1]);
        if (ways.size() == 3 || ways.size() == 4)
            key.Angles[2] = GetRoundedAngle(ways[1], ways[2]);
        if (ways.size() == 4)
            key.Angles[3] = GetRoundedAngle(ways[1], ways[3]);
        return key;
    }

    ElementId TavoFittingGrepFactory::NewFitting(IDocument* document, const ElementId& typeId)
    {
        const IElement* const pType = document->GetElement(typeId);
        const IMepFittingType* const pMepFittingType = Converter::ToMepFittingType(pType);
        if (!pMepFittingType)
            return Warn(L"pMepFittingType为空");
        const std::vector<ruk::ILevel*> levels = ruk::LevelUtils::GetLevels(document);
        if (levels.empty())
            return Warn(L"levels为空");
        MepInstanceInput input;
        input.Document = document;
        input.InstanceTypeId = typeId;
        input.AssociatedPlaneId = levels.front()->GetElementId();
        input.CreationOption = TransientElement;
        input.CreationFlag = false;
        input.StatusFlag = false;
        input.CategoryUid = pType->GetBasicInformation()->GetCategoryUid();
        IMepFitting* const pMepFitting = CreateFitting(*pMepFittingType, input);
        if (!pMepFitting)
            return Warn(L"pMepFitting为空");
        CopyGraphics(*pMepFitting); // its connectors come with them
        return pMepFitting->GetElementId();
    }

    TavoFittingGrepFactory::Look TavoFittingGrepFactory::NewLook(IMepFitting& fitting, const TavoFittingParameterKey& key)
    {
        const std::vector<IConnector*> connectors = ConnectorUtils::GetAllConnectors(fitting.GetOwnerElement());
        if (connectors.size() != key.SectionDatas.size() || std::ranges::find(connectors, nullptr) != connectors.end())
            return Warn(L"数据不一致");
        // Two connectors may be bound to one parameter: the last value written is the one that both get.
        std::vector<std::pair<int32_t, MepNetworkSectionData>> sections(key.SectionDatas.begin(), key.SectionDatas.end());
        const bool isGreatestFirst = InternalTavoElementUtils::IsUseSmallFitting(&fitting);
        std::ranges::stable_sort(sections, [&](const auto& a, const auto& b) {
            return isGreatestFirst ? a.second.GetWidth() > b.second.GetWidth() : a.second.GetWidth() < b.second.GetWidth();
        });
        for (const auto& [index, section] : sections)
            WriteSection(*connectors[static_cast<size_t>(index)], section);
        for (const auto& [index, angle] : key.Angles)
            InternalTavoElementUtils::ModifyConnectorAngleBindingParameter(connectors[static_cast<size_t>(index)], angle);
        if (FittingPartTypeUtils::IsTransitionFitting(&fitting) && connectors.size() == 2)
            InternalTavoElementUtils::SetFittingConnectorOffset(connectors[1], 0, 0);
        Look look{CopyGraphics(fitting), {}};
        for (const IConnector* const connector : ConnectorUtils::GetAllConnectors(std::as_const(fitting).GetOwnerElement()))
            look.ConnectorFrames.push_back(connector->GetBaseCoordinate());
        return look;
    }

    OwnerPtr<IGraphicsNodeGroup> TavoFittingGrepFactory::GetFittingGRep(const IInstanceType* type, const MepNetworkVertex* vertex,
                                                                        std::vector<Coordinate3d>& connectorFrames)
    {
        connectorFrames.clear();
        if (!type || !vertex)
            return Warn(type ? L"pVertex为空" : L"pType为空");
        IDocument* const document = type->GetDocument();
        Template& known = m_Templates[document->GetRuntimeId()][type->GetElementId()];
        const IElement* const present = std::as_const(*document).GetElement(known.FittingId);
        if (!present || present->GetBasicInformation()->GetTypeId() != type->GetElementId())
            known = {NewFitting(document, type->GetElementId()), {}};
        IMepFitting* const fitting = Converter::ToMepFitting(document->GetElement(known.FittingId));
        if (!fitting)
            return Warn(L"fittingId无效");
        const TavoFittingParameterKey key = GetKey(*document, *vertex);
        auto look = known.Looks.find(key);
        if (look == known.Looks.end())
        {
            Look made = NewLook(*fitting, key);
            if (!made.Graphics)
                return Warn(L"opGraphicsNodeGroup为空");
            look = known.Looks.emplace(key, std::move(made)).first;
        }
        connectorFrames = look->second.ConnectorFrames;
        return OwnerCast<IGraphicsNodeGroup>(look->second.Graphics->Clone());
    }

    void TavoFittingGrepFactory::DoPerformanceTest(IDocument* document)
    {
        if (!document)
            return void(Warn(L"pDoc为空"));
        using Categories = TavoCategoryUniIdentities;
        std::map<std::wstring, std::vector<FittingTimes>> results; // by family
        for (int pass = 0; pass < 10; ++pass)
            for (const UniIdentity& category :
                 {Categories::BICU_PIPE_FITTING, Categories::BICU_HVAC_DUCT_FITTING, Categories::BICU_CABLETRAY_FITTING, Categories::BICU_CONDUIT_FITTING})
                for (const IFamily* const family : TavoDocumentUtils::GetFamliesByCategory(document, category))
                {
                    const std::vector<IInstanceType*> instanceTypes = family->GetInstanceTypes();
                    if (instanceTypes.empty())
                    {
                        Warn(L"instanceTypes为空");
                        continue;
                    }
                    const uint32_t start = GetTickCount();
                    const ElementId fittingId = NewFitting(document, instanceTypes.front()->GetElementId());
                    const uint32_t duration = GetTickCount() - start;
                    if (IMepFitting* const fitting = Converter::ToMepFitting(document->GetElement(fittingId)))
                        results[family->GetBasicInformation()->GetName()].push_back({duration, MeasureUpdates(*fitting)});
                    if (fittingId.IsValid())
                        document->DeleteElement(fittingId);
                }

        const auto writeNumber = [](uint32_t number) { return std::to_wstring(number); };
        const auto writeTimes = [&](const FittingTimes& times) {
            return L"{\"Create\":" + std::to_wstring(times.Create) + L",\"Update\":" + WriteList(times.Updates, writeNumber) + L"}";
        };
        const std::vector<std::pair<std::wstring, std::vector<FittingTimes>>> families(results.begin(), results.end());
        const std::wstring report = WriteList(families, [&](const auto& family) {
            return L"{\"familyName\":" + Quote(family.first) + L",\"Data\":" + WriteList(family.second, writeTimes) + L"}";
        });
        OutputDebugStringW((report + L"\n").c_str());
    }
} // namespace tavo
