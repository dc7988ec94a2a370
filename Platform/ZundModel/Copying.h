// Copying elements: what comes along, and what the copies refer to.
#pragma once

#include <functional>
#include <map>

#include "ZundModel/IDocument.h"

namespace zund
{
    // Takes one id at a time. Invalid ids are normal and ignored.
    class ICopyStrategyReporter
    {
    public:
        virtual ~ICopyStrategyReporter() = default;
        virtual void ReportToCopy(const ElementId& id) = 0;  // is copied along; the copy refers to the copy
        virtual void ReportToKeep(const ElementId& id) = 0;  // the copy goes on referring to the same element
        virtual void ReportToReset(const ElementId& id) = 0; // the reference becomes the invalid id in the copy
    };

    class ICopyContext
    {
    public:
        virtual ~ICopyContext() = default;
        virtual bool IsElementInCopy(const ElementId& id) const = 0;
        virtual ElementId GetModelViewId() const = 0; // the view that the copy goes to, invalid when none
    };

    class IPasteMoveContext
    {
    public:
        IPasteMoveContext(double verticalDistance, const Vector2d& xyOffset) : m_VerticalDistance(verticalDistance), m_XYOffset(xyOffset) {}
        double GetVerticalDistance() const { return m_VerticalDistance; }
        Vector2d GetXYOffset() const { return m_XYOffset; }

    private:
        double m_VerticalDistance;
        Vector2d m_XYOffset;
    };

    class IPasteHelper : public IObject
    {
        ZUND_OBJECT(zund::IPasteHelper, IObject)
        virtual bool TranslateAlongZDirection(const IPasteMoveContext& context) = 0;
        virtual bool TranslateInXYPlane(const IPasteMoveContext& context) = 0;
    };

    class ICopyOperator
    {
    public:
        using MoveCallback = std::function<void(const std::set<ElementId>&)>;
        using RaiseCallback = std::function<double(IElement&)>; // brings a copy to its new storey, and answers how far it rose by that
        using StoreyCallback = std::function<RaiseCallback(IDocument*, double distance, const ElementId& modelViewId)>; // none when all stay on theirs
        using CopiedCallback = std::function<void(IDocument*, const std::map<ElementId, ElementId>&)>;

        static ICopyOperator* Get();
        IElement* CopyElement(IElement* element); // a copy in the same document; null on failure
        // Copy and paste by the user: source id to copy id, empty on failure.
        std::map<ElementId, ElementId> CopyElements(IDocument* document, const std::vector<ElementId>& ids, const ElementId& modelViewId = ElementId(),
                                                    const Vector3d& move = Vector3d());
        static void SetCopiedCallback(CopiedCallback callback); // once all copies and their connections exist
        static void SetStoreyCallback(StoreyCallback callback);
        static void SetMoveCallback(MoveCallback callback); // with the copies that are to move, and without any once they have moved
    };
} // namespace zund
