// Regeneration: calculators name the data that they read and the one that they write; the regenerator runs them in that order.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ZundFoundation/Identity.h"
#include "ZundFoundation/Object.h"

// One datum that can change.
struct RegenDataId
{
    zund::ElementId OwnerElementId{-1};
    int DataKind = -1;
    int Index = -1; // of a control point, else -1
    bool operator==(const RegenDataId&) const = default;
};

template <>
struct std::hash<RegenDataId>
{
    size_t operator()(const RegenDataId& id) const noexcept
    {
        return static_cast<size_t>(id.OwnerElementId.GetValue()) * 1000003u + static_cast<size_t>(id.DataKind) * 31u + static_cast<size_t>(id.Index);
    }
};

namespace zund
{
    class IDocument;
    class IElement;

    class IRegeneratorDataIdCreator
    {
    public:
        // One number for each pair of texts, for all documents.
        static int CreateRegenDataId(const std::wstring& kindName, const std::wstring& className);
    };

    // Recomputes one datum of an element. Made anew for each regeneration.
    class ICalculator : public IObject
    {
        ZUND_OBJECT(zund::ICalculator, IObject)
        virtual void ReportInputDataIds(std::vector<RegenDataId>* ids) const = 0; // appends
        virtual void Execute() = 0;
        virtual std::wstring GetCalculatorName() const = 0;
        virtual IDocument* GetDocument() const = 0;
        virtual const RegenDataId& GetRegenDataId() const = 0; // the output
        virtual IElement* GetTarget() const = 0;
    };

    class ICalculatorCollection
    {
    public:
        void AddCalculator(OwnerPtr<ICalculator> calculator, bool)
        {
            if (calculator)
                m_Calculators.push_back(std::move(calculator));
        }
        const std::vector<OwnerPtr<ICalculator>>& GetCalculators() const { return m_Calculators; }
        std::vector<OwnerPtr<ICalculator>> TakeCalculators() { return std::move(m_Calculators); }

    private:
        std::vector<OwnerPtr<ICalculator>> m_Calculators;
    };

    // One for each document.
    class IRegenerator
    {
    public:
        explicit IRegenerator(IDocument* document);
        ~IRegenerator();

        bool MarkRegenDataId(const RegenDataId& id); // the datum has changed; false for an invalid element id
        void NotifyRegenDataRead(const RegenDataId&, bool) {}
        void Regenerate();                                          // everything marked
        void RegenerateChanges();                                   // likewise, unless nothing happened since
        void RegenerateElement(const ElementId& id);                // all calculators of the element, marked or not
        void RegenerateElements(const std::vector<ElementId>& ids); // likewise, and no others
        void RegenerateRegenData(const RegenDataId& id);            // the datum, with all on which it depends
        bool IsRegenerating() const;

        // For the document: marks stand until the transaction ends; a new element's calculators all run once.
        void OnElementAdded(const IElement& element);
        void OnElementChanged(const IElement& element); // its calculators or what they read may differ from now on
        void OnElementRemoved(const ElementId& id);
        void FindReaders(); // when a document was opened, or a transaction begins: asks all elements what they read, unless that is known
        void OnTransactionEnded(bool isRolledBack = false); // forgets its marks
        void OnCalculatorsOpened();                         // that were closed for a while: the next regeneration of changes asks for them
        void ForgetReaders(); // when a document was opened, or its calculators were switched on or off: all elements are asked again

        // What was marked since the last transaction or ClearMarkLists: by callers, and by the platform's own parts.
        const std::vector<RegenDataId>& GetMarks() const;
        const std::vector<RegenDataId>& GetPlatformMarks() const;
        void ClearMarkLists();
        void MarkByPlatform(const RegenDataId& id); // as MarkRegenDataId, listed apart

    private:
        struct State;
        std::unique_ptr<State> m_State;
    };
} // namespace zund
