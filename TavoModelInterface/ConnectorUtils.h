// Walking from element to element along their connectors, and what else callers ask about connectors.
#pragma once

#include <optional>

#include "TavoModelInterface/IConnector.h"
#include "ZundModel/IElement.h"

namespace zund
{
    class ILinkElementProxy;
    class IModelView;
} // namespace zund

namespace tavo
{
    class IMepCurve;
    class IMepFitting;
    class IMepInstance;

    // Who counts as joined to a connector when something moves. Over in a linked document nothing does; wires, and air terminals on ducts, follow by
    // themselves.
    enum class Joined
    {               // across links   | wires | air terminals on ducts
        Anywhere,   // where it holds |  yes  |  yes
        InDocument, //      no        |  yes  |  yes
        InNetwork,  //      no        |  no   |  yes
        Following   //      no        |  no   |  no
    };

    class ConnectorUtils
    {
    public:
        // In the manager's order: a curve's start and end come first. Of a link proxy, those of the element that it stands
        // for. Nothing is announced as changed, whatever is done with the connectors.
        static std::vector<IConnector*> GetAllConnectors(zund::IElement* element);
        static std::vector<const IConnector*> GetAllConnectors(const zund::IElement* element);
        static IConnectorManager* GetConnectorManager(zund::IElement* element); // of a curve, fitting or device; likewise
        static const IConnectorManager* GetConnectorManager(const zund::IElement* element);
        // By its id, null when there is none; a curve's start has 0, its end 1. Likewise.
        static const IConnector* GetConnector(const zund::IElement* element, int32_t id);
        static const IConnector* GetConnector(const IMepCurve& curve, int32_t id);
        static const IConnector* GetConnector(const IMepInstance& instance, int32_t id);
        static IConnector* GetConnector(IMepInstance& instance, int32_t id);
        static const IConnector* GetFormer(const IConnector& connector);   // when the transaction began; null where the element is new or unchanged
        static const IMepFitting* GetFitting(const IConnector* connector); // that it belongs to; null for those of curves and devices

        // A connector's partner is the one that it is connected to; null where nothing is joined to it.
        static const IConnector* GetPartner(const IConnector* connector, Joined who);
        static bool IsAirTerminalOnDuct(const zund::IElement& element);

        // By the ids of the instance's connectors, the partner of each, also in a linked document; null where there is none.
        static std::vector<const IConnector*> GetPartners(const IMepInstance& instance);
        // Whether the partner is one of a linked document: it lies where the link is placed, and nothing of it is changed here.
        static bool IsLinked(const IConnector& partner) { return partner.IsConnectedViaElementJoin(); }
        static bool IsJoinedDirectly(const IConnector& connector); // to another instance, and no curve there can give way

        // What holds a connector that is joined to a linked document: over there nothing moves, and nothing is changed.
        struct Anchor
        {
            zund::Coordinate3d Frame; // of the linked connector, as it lies in this project
            zund::Vector3d Place;     // where the own one is held: right there, or with the gap that there was before the transaction
            bool IsNew;               // made in this transaction: both ends may still come together
            bool Holds(const zund::Vector3d& place) const;
        };
        // Nothing for joints within the document and those of wires, and where the ends don't meet: the link, a level or the file has changed.
        static std::optional<Anchor> GetAnchor(const IConnector& connector);
        static bool CanLieAt(const IConnector& connector, const zund::Vector3d& place); // without leaving its anchor
        static bool IsAnchored(const zund::IElement* element);                          // a fitting or device that can't follow

        static std::vector<zund::IElement*> GetAllConnectedElements(const zund::IElement* element); // each once
        static bool HasConnectedConnector(const zund::IElement* element);
        static bool HasUnconnectedConnector(const zund::IElement* element);
        static bool IsInTwoDocument(const IConnector* first, const IConnector* second);
        static const zund::IDocument& GetProject(const IConnector& first, const IConnector& second); // that both are joined in; one may be linked there
        // The connected connector, or what is connected behind a transition or several.
        static IConnector* GetConnectedConnectorSkipTransition(IConnector* connector);
        static const IConnector* GetConnectedConnectorSkipTransition(const IConnector* connector);
        static bool DisconnectAll(zund::IElement* element);
        static bool IsConnectorLessThan(const IConnector* first, const IConnector* second); // by the area of the section

        // Writes the family parameters that drive the connector's section; false when there are none.
        static bool ModifyConnectorRadiusBindingParameter(IConnector* connector, double radius);
        static bool ModifyConnectorWidthAndHeightBindingParameter(IConnector* connector, double width, double height);

        // How a rectangular section stands against the one that it faces. A slope tilts it slightly, which doesn't count.
        enum class SectionTurn
        {
            None,
            Quarter, // its width lies along the other's height
            Twisted  // they don't fit onto each other
        };
        static SectionTurn GetSectionTurn(const IConnector& first, const IConnector& second);

        // The key under which families store the places of connectors in such a view; empty when they don't.
        static std::wstring GetModelViewUserDataIdInFamily(const zund::IModelView* view);
        static zund::Coordinate3d GetConnectorCoordinateForModelView(const IConnector* connector, const zund::IModelView* view);
        static zund::Coordinate3d GetConnectedCoordinate(const IConnector& connector); // of what it is connected to, as that lies in its document
        static zund::Coordinate3d GetCoordinateIn(const zund::IDocument& project, const IConnector& connector); // a linked one lies where the link is placed
        static zund::ElementId GetIdIn(const zund::IDocument& project, const zund::IElement& element);          // of a linked one, that of its proxy
        static zund::Vector3d GetLinkedConnectorPoint(const IConnector* connector, const zund::ILinkElementProxy* proxy); // as it lies in the proxy's document
        static zund::Matrix4d GetLinkedDatasetToHostDatasetLatestTransformMat(const zund::ILinkElementProxy* proxy);
    };
} // namespace tavo
