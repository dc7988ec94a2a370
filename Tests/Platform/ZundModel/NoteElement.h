// An element with fields of every kind, for tests of what documents do with elements.
#pragma once

#include "ZundDatabase/NdbClassSchema.h"
#include "ZundModel/Copying.h"

namespace test
{
    // Holds two kinds of link: a plain pointer back to the owning element and an element id.
    class NotePart : public zund::NdbObjectSchematic, public zund::IObject
    {
        using Weights = zund::NdbMap<std::wstring, double>;
        ZUND_PERSISTED(test::NotePart, zund::NdbObjectSchematic, "5C3E6B0A-74C8-4B7F-8E0B-0D0B4D3F1A01", zund::IObject)
        ZUND_PROPERTY(zund::IElement*, Owner, nullptr)
        ZUND_PROPERTY(Weights, Weights)
        ZUND_PROPERTY(ElementId, NoteId)

    public:
        zund::IElement* GetOwner() const { return m_Owner; }
        Weights& GetWeights() { return m_Weights; }
        zund::ElementId& GetNoteId() { return m_NoteId; }
        void SetOwner(zund::IElement* owner) { m_Owner = owner; }
    };

    // The three id sets decide what ReportCopy says, while Next points straight at another
    // element.
    class NoteElement : public zund::IElement
    {
        ZUND_PERSISTED(test::NoteElement, zund::IElement, "5C3E6B0A-74C8-4B7F-8E0B-0D0B4D3F1A02")
        ZUND_PROPERTY(double, Size, 1.0)
        ZUND_PROPERTY(std::wstring, Text)
        ZUND_PROPERTY(zund::IElement*, Next, nullptr)
        ZUND_PROPERTY(zund::NdbSet<zund::ElementId>, ToCopy)
        ZUND_PROPERTY(zund::NdbSet<zund::ElementId>, ToKeep)
        ZUND_PROPERTY(zund::NdbSet<zund::ElementId>, ToReset)
        ZUND_PROPERTY(zund::NdbVector<zund::OwnerPtr<test::NotePart>>, Parts)

    public:
        // The document takes ownership. The static cast fits because the object added is the
        // NoteElement made here.
        static NoteElement* Create(zund::IDocument& document, const std::wstring& text, zund::ElementCreationOptions options = zund::OrdinaryElement)
        {
            auto element = std::make_unique<NoteElement>();
            element->m_Text = text;
            return static_cast<NoteElement*>(document.AddElement(std::move(element), options));
        }

        // These getters return references to the stored values, so callers edit them in place with
        // no setter in between.
        double& GetSize() { return m_Size; }
        std::wstring& GetText() { return m_Text; }
        zund::IElement*& GetNext() { return m_Next; }
        std::set<zund::ElementId>& GetToCopy() { return m_ToCopy; }
        std::set<zund::ElementId>& GetToKeep() { return m_ToKeep; }
        std::set<zund::ElementId>& GetToReset() { return m_ToReset; }
        std::vector<std::unique_ptr<NotePart>>& GetParts() { return m_Parts; }
        // Sets the owner, which a part pushed through GetParts() would lack. Parts are held by
        // pointer, so the returned reference survives growth of the vector.
        NotePart& AddPart()
        {
            m_Parts.push_back(std::make_unique<NotePart>());
            m_Parts.back()->SetOwner(this);
            return *m_Parts.back();
        }

        // Reports set by set: copy, keep, reset. An id held in two sets is reported twice, and the
        // context has no influence.
        void ReportCopy(const zund::ICopyContext&, zund::ICopyStrategyReporter& reporter) const override
        {
            for (const zund::ElementId& id : m_ToCopy)
                reporter.ReportToCopy(id);
            for (const zund::ElementId& id : m_ToKeep)
                reporter.ReportToKeep(id);
            for (const zund::ElementId& id : m_ToReset)
                reporter.ReportToReset(id);
        }
    };
} // namespace test
