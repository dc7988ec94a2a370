// Which distribution board of a document feeds which. Between any two boards there is at most one way.
#pragma once

#include "TavoModelInterface/IMepElement.h"
#include "TavoModelInterface/TavoIModelFactory.h"

namespace tavo
{
    class IDistributionBoardRelationships : public IMepGenericElement
    {
    public:
        ZUND_OBJECT(tavo::IDistributionBoardRelationships, IMepGenericElement)
        static IDistributionBoardRelationships* Get(const zund::IDocument* document)
        {
            return TavoIModelFactory::GetOrNone().GetDistributionBoardRelationships(document);
        }

        virtual std::vector<zund::ElementId> GetParents(const zund::ElementId& child) const = 0; // in the order in which they were connected
        virtual std::vector<zund::ElementId> GetChildren(const zund::ElementId& parent) const = 0;
        virtual bool Connect(const zund::ElementId& parent, const zund::ElementId& child, std::wstring* message) = 0; // a refusal gives its reason
        virtual bool Disconnect(const zund::ElementId& first, const zund::ElementId& second) = 0;                     // whichever feeds the other
        virtual bool CheckConsistency(std::wstring& message) const = 0;
        virtual std::wstring GetDebugString() const = 0;
    };
} // namespace tavo
