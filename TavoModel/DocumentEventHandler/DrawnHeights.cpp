/*
 * Answers which curves, fittings and devices a view shows, and keeps their lowest and highest z so
 * that plans can be answered quickly. The change events only note ids; the measuring waits until
 * FindShownIn is called, which first works off the noted ids and then filters by height and
 * visibility. There is one instance for each document, made on first use.
 */
#include "TavoModel/DocumentEventHandler/DrawnHeights.h"

#include "TavoModel/MepElement/PerDocument.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoModelViewUtils.h"
#include "ZundGraphics/GraphicsNodes.h"

using namespace zund;

namespace tavo
{
    using Converter = TavoAndZundElementConverter;

    DrawnHeights::DrawnHeights(IDocument& document) : m_Document(document)
    {
        // The events tell only of later changes, so all that the document already holds is noted
        // here.
        for (const IElement* const element : document.GetAllElements())
            m_ChangedIds.insert(element->GetElementId());
        document.GetElementModelShapeChangeEvent()->Add(this);
        for (const int kind : {IElementsChangeEvent::Added, IElementsChangeEvent::Changed, IElementsChangeEvent::Deleted})
            document.AddElementsChangeEventHandler(kind, this);
    }

    DrawnHeights& DrawnHeights::Get(IDocument& document)
    {
        static PerDocument<DrawnHeights> s_All;
        DrawnHeights* const known = s_All.Find(&document);
        return known ? *known : *s_All.Add(&document, std::make_unique<DrawnHeights>(document));
    }

    // An element whose shape changes ten times between two answers is noted once and measured
    // once.
    void DrawnHeights::On(IElementModelShapeChangeEventArgs* args)
    {
        if (args)
            m_ChangedIds.insert(args->GetElementId());
    }

    void DrawnHeights::On(IElementsChangeEventArgs* args)
    {
        if (args)
            for (const IElement* const element : args->GetChangedElements())
                if (element)
                    m_ChangedIds.insert(element->GetElementId());
    }

    std::vector<const IElement*> DrawnHeights::FindShownIn(const IModelView& view)
    {
        for (const ElementId& id : std::exchange(m_ChangedIds, {}))
            Measure(id);
        const bool isPlan = view.GetViewType() == IModelView::PlanViewType;
        const Intervald range = TavoModelViewUtils::GetViewRange(view);
        std::vector<const IElement*> elements;
        for (const auto& [id, heights] : m_Heights)
        {
            // The cheap test comes before the visibility is asked. With a range from 0 to 3000, a
            // curve drawn between 3200 and 3400 drops out here. Views other than plans skip this
            // test.
            if (isPlan && !TavoModelViewUtils::ReachesInto(range, heights.GetMin(), heights.GetMax()))
                continue;
            const IElement* const element = m_Document.GetElement(id);
            const IElementViewSpecificShapeComponent* const component = element ? element->GetElementViewSpecificShapeComponent() : nullptr;
            if (component && component->IsVisibleInModelView(&view))
                elements.push_back(element);
        }
        return elements;
    }

    void DrawnHeights::Measure(const ElementId& id)
    {
        const IElement* const element = m_Document.GetElement(id);
        // Deleted elements come here as well: nothing is found for their id, and their entry goes.
        if (!Converter::ToMepCurve(element) && !Converter::ToMepInstance(element))
            return void(m_Heights.erase(id));
        // Without limits to begin with, so that an element with no shape, or a wire, isn't left
        // out of a plan because of its height.
        Intervald& heights = m_Heights[id] = {Constants::MATH_NEGINFINITY, Constants::MATH_INFINITY};
        const IGraphicsElementShape* const shape = element->GetElementModelShape()->GetGraphicsElementShape();
        if (!shape || Converter::ToWire(element)) // wires show in the plans of their level, whatever their height
            return;
        Box3d box;
        shape->GetBox(box);
        heights = {box.GetMinPoint().GetZ(), box.GetMaxPoint().GetZ()};
    }
} // namespace tavo
