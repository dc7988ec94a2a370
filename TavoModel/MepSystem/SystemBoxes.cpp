#include "TavoModel/MepSystem/SystemBoxes.h"

#include "TavoModelInterface/IMepCurve.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/MepSystemUtils.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundGraphics/GraphicsNodes.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    namespace
    {
        constexpr int64_t GroupSize = 128;
        constexpr std::array ElementChanges{1, 5}; // added and changed

        int64_t GetGroup(const ElementId& id)
        {
            return id.GetValue() / GroupSize;
        }

        std::map<const IDocument*, SystemBoxes*>& GetAll()
        {
            static std::map<const IDocument*, SystemBoxes*> all;
            return all;
        }

        std::set<ElementId> GetSystemIds(const IElement* element)
        {
            if (const IMepCurve* const curve = Converter::ToMepCurve(element))
                return {curve->GetMepSystemId()};
            if (const IMepDevice* const device = Converter::ToMepDevice(element))
                return device->GetMepSystemIds();
            const IMepInstance* const instance = Converter::ToMepInstance(element);
            return instance ? std::set<ElementId>{instance->GetMepSystemId()} : std::set<ElementId>();
        }
    } // namespace

    SystemBoxes::SystemBoxes(IDocument& document) : m_Document(document)
    {
        GetAll()[&document] = this;
        document.GetElementModelShapeChangeEvent()->Add(this);
        for (const int kind : ElementChanges)
            document.AddElementsChangeEventHandler(kind, this);
    }

    SystemBoxes::~SystemBoxes()
    {
        m_Document.GetElementModelShapeChangeEvent()->Delete(this);
        for (const int kind : ElementChanges)
            m_Document.RemoveElementsChangeEventHandler(kind, this);
        GetAll().erase(&m_Document);
    }

    SystemBoxes* SystemBoxes::Get(const IDocument* document)
    {
        const auto found = GetAll().find(document);
        return found == GetAll().end() ? nullptr : found->second;
    }

    void SystemBoxes::On(IElementModelShapeChangeEventArgs* args)
    {
        if (!args)
            return;
        m_ChangedAt[GetGroup(args->GetElementId())] = ++m_Clock;
        for (const ElementId& id : GetSystemIds(std::as_const(m_Document).GetElement(args->GetElementId())))
            if (const IMepSystem* const system = MepSystemUtils::GetMepSystem(&m_Document, id))
                m_Document.GetRegenerator()->MarkRegenDataId(system->GetElementIdsRdId());
    }

    void SystemBoxes::On(IElementsChangeEventArgs* args)
    {
        if (args)
            for (const IElement* const element : args->GetChangedElements())
                if (element)
                    m_ChangedAt[GetGroup(element->GetElementId())] = ++m_Clock;
    }

    Box3d SystemBoxes::GetBox(const IMepSystem& system)
    {
        Boxes& boxes = m_Boxes[system.GetElementId()];
        const std::set<ElementId>& members = system.GetElementIds();
        if (!boxes.Stamp || boxes.Stamp != system.GetElementIdsStamp())
        {
            boxes = {system.GetElementIdsStamp(), {}};
            for (auto member = members.begin(); member != members.end(); member = members.lower_bound(ElementId((GetGroup(*member) + 1) * GroupSize)))
                boxes.Groups[GetGroup(*member)];
        }
        Box3d all;
        for (auto& [number, group] : boxes.Groups)
        {
            const auto changed = m_ChangedAt.find(number);
            if (group.MeasuredAt == 0 || (changed != m_ChangedAt.end() && changed->second > group.MeasuredAt))
            {
                group = {{}, m_Clock};
                const auto end = members.lower_bound(ElementId((number + 1) * GroupSize));
                for (auto member = members.lower_bound(ElementId(number * GroupSize)); member != end; ++member)
                {
                    const IElement* const element = std::as_const(m_Document).GetElement(*member);
                    const IGraphicsElementShape* const shape = element ? element->GetElementModelShape()->GetGraphicsElementShape() : nullptr;
                    if (Box3d box; shape && shape->GetBox(box))
                        group.Box.MergeBox(box);
                }
            }
            if (!group.Box.IsEmpty())
                all.MergeBox(group.Box);
        }
        return all;
    }
} // namespace tavo
