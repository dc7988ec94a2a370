/*
 * Lets several holders share one shape and gives a holder its own copy only when it is about to
 * write. Visiting the references in a shape therefore takes two passes: the first shows the
 * visitor copies and notes its answers, and the second writes them, but only if one differs. A
 * loaded shape has no document yet and gets it during a later visit.
 */
#include "ZundGraphics/GraphicsNodes.h"
#include "ZundModel/IElementModelShape.h"

namespace zund
{
    namespace
    {
        // Shows a visitor copies of what a shared shape refers to, and keeps the answers.
        class AnswerKeeper final : public NdbFieldVisitor
        {
        public:
            explicit AnswerKeeper(NdbFieldVisitor& visitor) : m_Visitor(visitor) {}

            void VisitElementId(ElementId& id) override
            {
                // The visitor gets the copy, so the shape that others may share stays untouched.
                // The answer is kept even if it is unchanged, because the writer needs one for
                // each place.
                m_Ids.push_back(id);
                m_Visitor.VisitElementId(m_Ids.back());
                m_IsChanged = m_IsChanged || m_Ids.back() != id;
            }
            void VisitDocument(IDocument*& document) override
            {
                m_Documents.push_back(document);
                m_Visitor.VisitDocument(m_Documents.back());
                m_IsChanged = m_IsChanged || m_Documents.back() != document;
            }

            bool IsChanged() const { return m_IsChanged; }
            const std::vector<ElementId>& GetIds() const { return m_Ids; }
            const std::vector<IDocument*>& GetDocuments() const { return m_Documents; }

        private:
            NdbFieldVisitor& m_Visitor;
            std::vector<ElementId> m_Ids;
            std::vector<IDocument*> m_Documents;
            bool m_IsChanged = false;
        };

        // Writes the answers into the same places.
        class AnswerWriter final : public NdbFieldVisitor
        {
        public:
            // The writer walks through the keeper's own lists, so the keeper must outlive it and
            // must not collect more meanwhile.
            explicit AnswerWriter(const AnswerKeeper& answers) : m_pId(answers.GetIds().data()), m_pDocument(answers.GetDocuments().data()) {}
            // Nothing checks the end of the list. This relies on the second pass meeting as many
            // ids, in the same order, as the first; the same goes for the documents, which are
            // counted separately.
            void VisitElementId(ElementId& id) override { id = *m_pId++; }
            void VisitDocument(IDocument*& document) override { document = *m_pDocument++; }

        private:
            const ElementId* m_pId;
            IDocument* const* m_pDocument;
        };
    } // namespace

    IGraphicsElementShape* SharedGraphicsShape::GetForWrite()
    {
        // A sole holder writes in place. An empty field has a count of 0 and returns null.
        if (m_Shape.use_count() > 1)
            m_Shape = Clone();
        return m_Shape.get();
    }

    void SharedGraphicsShape::Set(OwnerPtr<IGraphicsElementShape> shape, IDocument* document)
    {
        // The shape is told its document while this function still owns it alone, before it is
        // stored. A null shape simply empties the field.
        if (shape)
            shape->OnTaken(document);
        m_Shape = std::move(shape);
        m_HasDocument = document != nullptr;
    }

    OwnerPtr<IGraphicsElementShape> SharedGraphicsShape::Clone() const
    {
        return m_Shape ? OwnerCast<IGraphicsElementShape>(m_Shape->Clone()) : nullptr;
    }

    void NdbField<SharedGraphicsShape>::Visit(SharedGraphicsShape& field, NdbFieldVisitor& visitor)
    {
        if (!field.Get())
            return;
        // Load stores a shape without a document, so the visitor is asked for one here. If it has
        // none to give, the flag stays false and the next visit asks again.
        if (IDocument* document = nullptr; !field.m_HasDocument)
        {
            visitor.VisitDocument(document);
            if (document)
                field.m_Shape->OnTaken(document);
            field.m_HasDocument = document != nullptr;
        }
        // This comes after the step above, so that such visitors can still supply the document.
        if (visitor.SeesOnlyObjects())
            return;
        AnswerKeeper answers(visitor);
        NdbObjectUtils::VisitState(const_cast<IGraphicsElementShape&>(*field.Get()), answers); // changes nothing
        if (!answers.IsChanged())
            return;
        // Say three holders share a shape with the ids 5 and 7, and the visitor turns 7 into 9.
        // The answers are 5 and 9, this holder gets its own copy with them, and the other two
        // still see 7.
        AnswerWriter writer(answers);
        NdbObjectUtils::VisitState(*field.GetForWrite(), writer);
    }

    NdbValue NdbField<SharedGraphicsShape>::Save(const SharedGraphicsShape& field)
    {
        return field.Get() ? NdbObjectUtils::Save(*field.Get()) : NdbValue();
    }

    bool NdbField<SharedGraphicsShape>::Load(SharedGraphicsShape& field, const NdbValue& value)
    {
        OwnerPtr<IGraphicsElementShape> shape;
        // On failure the field keeps the shape it had.
        if (!NdbField<OwnerPtr<IGraphicsElementShape>>::Load(shape, value))
            return false;
        field.Set(std::move(shape), nullptr);
        return true;
    }
} // namespace zund
