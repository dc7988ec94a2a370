/*
 * Gives both kinds of openings the same access to point, plane and bottom offset, by working on
 * the element's position and not on fields of its own. The point is read and written through the
 * position itself, while changes of the plane and its offset go to the position's associated
 * plane. When what they need is absent, the setters answer false and the point and offset getters
 * a default, so an offset of 0 does not prove that there is a position.
 */
#include "TavoModelInterface/IMepProvisionOpening.h"

#include "TavoModelInterface/MepElementPositionUtils.h"

using namespace zund;

namespace tavo
{
    template <class Base>
    Vector3d ProvisionOpeningInterface<Base>::GetPositionPoint() const
    {
        // GetElement comes from the template parameter Base, so it needs this-> to be looked up
        // when the template is instantiated.
        const IElement* const element = this->GetElement();
        const IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
        return position ? position->GetPointByIndex(0) : Vector3d();
    }

    template <class Base>
    bool ProvisionOpeningInterface<Base>::SetPositionPoint(const Vector3d& point)
    {
        IElement* const element = this->GetElement();
        IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
        // The point is checked before it is written, so an invalid one leaves the position as it
        // was. Index 0 is the point that GetPositionPoint reads.
        return position && point.IsValid() && position->SetPointByIndex(0, point);
    }

    template <class Base>
    ElementId ProvisionOpeningInterface<Base>::GetAssociatedPlaneId() const
    {
        return IElementPosition::GetAssociatedPlaneId(this->GetElement());
    }

    template <class Base>
    bool ProvisionOpeningInterface<Base>::SetAssociatedPlaneId(const ElementId& id)
    {
        IPositionAssociatedPlane* const plane = MepElementPositionUtils::GetAssociatedPlane(this->GetElement());
        return plane && plane->SetAssociatedPlaneId(id);
    }

    template <class Base>
    double ProvisionOpeningInterface<Base>::GetBottomOffset() const
    {
        const IElement* const element = this->GetElement();
        const IElementPosition* const position = element ? element->GetElementPosition() : nullptr;
        return position ? position->GetBasePlaneOffset() : 0;
    }

    template <class Base>
    bool ProvisionOpeningInterface<Base>::SetBottomOffset(double offset)
    {
        IPositionAssociatedPlane* const plane = MepElementPositionUtils::GetAssociatedPlane(this->GetElement());
        return plane && plane->SetBasePlaneOffset(offset);
    }

    // The bodies are here and not in the header, which declares these two instantiations extern.
    // Another base needs its own line in both places, or its users will not link.
    template class ProvisionOpeningInterface<IMepInstance>;
    template class ProvisionOpeningInterface<IMepGenericElement>;
} // namespace tavo
