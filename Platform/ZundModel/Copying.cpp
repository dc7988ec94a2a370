// Copying elements. The selected elements name what comes along; all of it is cloned through the class schemas, and the
// clones are tied to each other before any of them is attached, so that connections between copies stand from the start.
#include "ZundModel/Copying.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

#include "ZundModel/DocumentState.h"
#include "ZundModel/ElementMove.h"
#include "ZundModel/IGroup.h"
#include "ZundModel/IModelView.h"
#include "ZundModel/TransactionSteps.h"
#include "ZundModel/UserTransaction.h"

namespace zund
{
    namespace
    {
        // The callback is made on first use and never deleted, so it can be set or called during
        // static initialization and destruction. The reference lets the setter assign to it; until
        // then it is an empty function, which is why callers test it before calling.
        ICopyOperator::CopiedCallback& GetCopiedCallback()
        {
            static auto* const callback = new ICopyOperator::CopiedCallback();
            return *callback;
        }

        ICopyOperator::StoreyCallback& GetStoreyCallback()
        {
            static auto* const callback = new ICopyOperator::StoreyCallback();
            return *callback;
        }

        ICopyOperator::MoveCallback& GetMoveCallback()
        {
            static auto* const callback = new ICopyOperator::MoveCallback();
            return *callback;
        }

        // What one element says of its references.
        class ReferenceRules : public ICopyStrategyReporter
        {
        public:
            void ReportToCopy(const ElementId& id) override { Add(m_ToCopy, id); }
            void ReportToKeep(const ElementId& id) override { Add(m_ToKeep, id); }
            void ReportToReset(const ElementId& id) override { Add(m_ToReset, id); }

            const std::vector<ElementId>& GetIdsToCopy() const { return m_ToCopy; }
            // Wins over the two other lists: an id reported both to keep and to reset is left
            // alone in the copy.
            bool IsKept(const ElementId& id) const { return Has(m_ToKeep, id); }
            // Of an element that is not copied: what belongs to the source alone is nothing that a copy may refer to.
            bool IsReset(const ElementId& id) const { return !IsKept(id) && (Has(m_ToReset, id) || Has(m_ToCopy, id)); }

        private:
            static void Add(std::vector<ElementId>& ids, const ElementId& id)
            {
                // Invalid ids are dropped here, so strategies may report an unset reference
                // without testing it. Duplicates are dropped too, and the order of the first
                // reports is kept.
                if (id.IsValid() && !Has(ids, id))
                    ids.push_back(id);
            }
            static bool Has(const std::vector<ElementId>& ids, const ElementId& id) { return std::find(ids.begin(), ids.end(), id) != ids.end(); }

            std::vector<ElementId> m_ToCopy;
            std::vector<ElementId> m_ToKeep;
            std::vector<ElementId> m_ToReset;
        };

        // One element on its way through the copy. CollectElements fills Source and Rules,
        // CloneElements fills Clone and Copy, and AddClones moves Clone into the document. After
        // that Clone is null and Copy is the pointer to use.
        struct CopiedElement
        {
            IElement* Source = nullptr;
            ReferenceRules Rules;
            OwnerPtr<IElement> Clone;
            IElement* Copy = nullptr;
        };

        // The set of ids that answers IsElementInCopy. It starts with the selection, grows with
        // each element that is brought along and loses those that refuse, so an answer given
        // during collection reflects the state at that moment.
        class CopyContext : public ICopyContext
        {
        public:
            CopyContext(const std::vector<ElementId>& selectedIds, const ElementId& modelViewId)
                : m_Ids(selectedIds.begin(), selectedIds.end()), m_ModelViewId(modelViewId)
            {
            }
            bool IsElementInCopy(const ElementId& id) const override { return m_Ids.count(id) != 0; }
            ElementId GetModelViewId() const override { return m_ModelViewId; }
            bool Add(const ElementId& id) { return m_Ids.insert(id).second; }
            void Remove(const ElementId& id) { m_Ids.erase(id); }

        private:
            std::unordered_set<ElementId> m_Ids;
            ElementId m_ModelViewId;
        };

        // Gathers the parents of an element by letting it report into this object from the
        // constructor. That works because both sets are already constructed when the constructor's
        // body runs.
        class ParentIds : public IElementParentReporter
        {
        public:
            explicit ParentIds(const IElement& element) { element.ReportParents(*this); }
            void ReportWeak(const ElementId& id) override { Weak.insert(id); }
            void ReportStrong(const ElementId& id) override { Strong.insert(id); }
            std::set<ElementId> Weak;
            std::set<ElementId> Strong;
        };

        // --- the questions: to the element's component, which asks the external data itself, else to each external data ---

        template <class Question>
        bool AskExternalData(const IElement& element, Question question) // false as soon as one answers false
        {
            const auto& all = element.GetExternalDataComponent()->GetAllExternalData();
            // Null entries count as a yes, and an element without external data yields true. The
            // search ends at the first no, so later data are not asked, and a reason written by
            // the refusing one stays.
            return std::all_of(all.begin(), all.end(), [&](const OwnerPtr<IExternalData>& data) { return !data || question(*data); });
        }

        bool CanBeCopied(const IElement& element, std::wstring& reason)
        {
            if (const auto* const component = element.GetElementCopyPasteComponent())
                return component->CanBeCopied(&reason);
            // The reason is written by whoever refuses; it may stay empty, and then
            // CopyWithoutMoving posts no error for it.
            return AskExternalData(element, [&](const IExternalData& data) { return data.CanBeCopied(&reason); });
        }

        bool ShouldBeCopiedTogether(const IElement& element, const ICopyContext& context)
        {
            if (const auto* const component = element.GetElementCopyPasteComponent())
                return component->ShouldBeCopiedTogether(context);
            return AskExternalData(element, [&](const IExternalData& data) { return data.ShouldBeCopiedTogether(context); });
        }

        // True as soon as one external data wants the strong parents.
        bool IsStrongParentsNeedCopied(const IElement& element)
        {
            if (const auto* const component = element.GetElementCopyPasteComponent())
                return component->IsStrongParentsNeedCopied();
            // Both negations are needed: AskExternalData tells whether all agree, while here a
            // single wish is enough. With no external data it returns true, so the result is false
            // and no strong parent is brought along.
            return !AskExternalData(element, [](const IExternalData& data) { return !data.IsStrongParentsNeedCopied(); });
        }

        void UpdateAfterCopy(IElement& copy, const ICopyContext& context)
        {
            if (auto* const component = copy.GetElementCopyPasteComponent())
                component->UpdateAfterCopy(context);
            const auto& all = copy.GetExternalDataComponent()->GetAllExternalData();
            // Goes by index and reads the size anew in each round, so data attached by an update
            // get their turn as well. Iterators of a range-based loop could become invalid when
            // the list grows.
            for (size_t i = 0; i < all.size(); ++i) // an update may attach further data
                if (all[i])
                    all[i]->UpdateAfterCopy(context);
        }

        void UpdateForWeakParentCopied(const IElement& copy, const IElement& parent, const IElement& copiedParent)
        {
            if (const auto* const component = copy.GetElementCopyPasteComponent())
                return component->UpdateForWeakParentCopied(parent.GetDocument(), &parent, &copiedParent);
            // Used here as a plain loop: the lambda returns true each time, so that
            // AskExternalData does not stop before the last data.
            AskExternalData(copy, [&](const IExternalData& data) {
                data.UpdateForWeakParentCopied(parent.GetDocument(), &parent, &copiedParent);
                return true;
            });
        }

        // --- the steps of a copy ---

        // A copy shares its type and stands in the views that there are: neither is a part of it.
        bool IsPartOfCopy(const IElement& strongParent)
        {
            return !ObjectCast<const IType>(&strongParent) && !ObjectCast<const IModelView>(&strongParent);
        }

        // Works through a growing list: the selection comes first, then whatever each accepted
        // element reports or needs as a strong parent, until nothing new turns up. Sources are
        // listed once, and cycles of references end because of the asked set.
        std::vector<CopiedElement> CollectElements(const IDocument& document, const std::vector<ElementId>& selectedIds, CopyContext& context,
                                                   std::vector<std::wstring>& refusals)
        {
            std::vector<CopiedElement> elements;
            std::unordered_set<ElementId> asked;
            const auto add = [&](const ElementId& id, bool isSelected) {
                IElement* const source = document.GetElement(id);
                // The id is marked before the questions, so an element that refused or declined is
                // not asked again when another one refers to it, and its refusal is recorded once.
                if (!source || !asked.insert(id).second)
                    return;
                std::wstring reason;
                if (!CanBeCopied(*source, reason))
                {
                    refusals.push_back(std::move(reason));
                    // A selected id is in the context from the start. Left there, the elements
                    // asked later would be told that a refused element is being copied.
                    context.Remove(id);
                }
                else if (isSelected || ShouldBeCopiedTogether(*source, context))
                {
                    context.Add(id);
                    elements.emplace_back().Source = source;
                }
            };
            // The whole selection goes in before any reference is followed. Otherwise a selected
            // element could first be met as a mere reference, decline to come along, and then be
            // skipped as already asked.
            for (const ElementId& id : selectedIds)
                add(id, true);
            // The size is read in each round because add appends to the list while it is being
            // walked.
            for (size_t i = 0; i < elements.size(); ++i)
            {
                const IElement& source = *elements[i].Source;
                // The rules stay in a local until the adds are done: adding can reallocate the
                // vector, and a reference to elements[i].Rules would then dangle. The reference to
                // the source is unaffected, since the list holds only a pointer to it.
                ReferenceRules rules;
                if (const auto* const strategy = source.GetElementCopyStrategyComponent())
                    strategy->Report(context, rules);
                else
                    source.ReportCopy(context, rules);
                for (const ElementId& id : rules.GetIdsToCopy())
                    add(id, false);
                if (IsStrongParentsNeedCopied(source))
                    for (const ElementId& id : ParentIds(source).Strong)
                    {
                        const IElement* const parent = document.GetElement(id);
                        // A parent that the element itself reported to keep is not copied, even
                        // when strong parents are asked for.
                        if (parent && !rules.IsKept(id) && IsPartOfCopy(*parent))
                            add(id, false);
                    }
                elements[i].Rules = std::move(rules);
            }
            return elements;
        }

        // Rewrites the references inside one clone. Say 10 is copied as 20 and refers to 11, which
        // it reported to copy but which refused, and to 12, which it reported to keep. In the
        // clone 10 becomes 20, 11 becomes the invalid id and 12 stays.
        class ReferenceReplacer : public NdbFieldVisitor
        {
        public:
            ReferenceReplacer(IDocument& document, const std::unordered_map<ElementId, IElement*>& clones, const std::map<ElementId, ElementId>& copyIds,
                              const ReferenceRules& rules)
                : m_Document(document), m_Clones(clones), m_CopyIds(copyIds), m_Rules(rules)
            {
            }
            void VisitElementId(ElementId& id) override
            {
                // The map of copies is asked before the rules, so the rules decide only about
                // elements that are not in the copy. An id that neither knows stays as it is and
                // goes on naming the source's partner.
                const auto copy = m_CopyIds.find(id);
                if (copy != m_CopyIds.end())
                    id = copy->second;
                else if (m_Rules.IsReset(id))
                    id = ElementId::InvalidID;
            }
            void VisitElement(IElement*& element) override
            {
                if (!element)
                    return;
                // The same order of decisions as for ids, but for direct pointers: these must lead
                // to the clone itself, as the clones are not in the document yet and could not be
                // looked up there.
                const auto clone = m_Clones.find(element->GetElementId());
                if (clone != m_Clones.end())
                    element = clone->second;
                else if (m_Rules.IsReset(element->GetElementId()))
                    element = nullptr;
            }
            void VisitDocument(IDocument*& document) override { document = &m_Document; }

        private:
            IDocument& m_Document;
            const std::unordered_map<ElementId, IElement*>& m_Clones;
            const std::map<ElementId, ElementId>& m_CopyIds;
            const ReferenceRules& m_Rules;
        };

        // Nothing stands in the document yet when a clone can't be made.
        bool CloneElements(std::vector<CopiedElement>& elements)
        {
            // All clones are made before AddClones takes the first id, so a failure halfway costs
            // no ids and the clones made so far are freed with the list.
            for (CopiedElement& element : elements)
            {
                element.Clone = OwnerCast<IElement>(NdbObjectUtils::Clone(*element.Source));
                if (!element.Clone)
                    return false;
                element.Copy = element.Clone.get();
            }
            return true;
        }

        // Needs two passes. The first gives each source a new id and notes its clone; the second
        // rewrites the references. In a single pass, an element referring to a later one, or two
        // referring to each other, would not find the new id.
        std::map<ElementId, ElementId> AddClones(IDocument& document, std::vector<CopiedElement>& elements)
        {
            std::map<ElementId, ElementId> copyIds;
            std::unordered_map<ElementId, IElement*> clones;
            for (const CopiedElement& element : elements)
            {
                const ElementId sourceId = element.Source->GetElementId();
                copyIds[sourceId] = DocumentAccess::TakeNextId(document, element.Source->IsTransient() ? TransientElement : OrdinaryElement);
                clones[sourceId] = element.Copy;
            }
            std::vector<OwnerPtr<IElement>> added;
            for (CopiedElement& element : elements)
            {
                ReferenceReplacer replacer(document, clones, copyIds, element.Rules);
                NdbObjectUtils::VisitState(*element.Copy, replacer); // gives the copy its own id, too
                // The clone would otherwise carry the unique identity of its source, and two
                // elements would share it.
                DocumentAccess::SetUniqueIdentity(*element.Copy, UniIdentity());
                added.push_back(std::move(element.Clone));
            }
            // The clones go in together and with their references already rewritten, so none
            // stands in the document while pointing to a partner that is still missing.
            DocumentAccess::AddElements(document, std::move(added));
            return copyIds;
        }

        // The order matters: collect, clone, attach, then update. The result maps the source ids,
        // including those brought along, to the ids of the copies, and is empty when nothing was
        // accepted or a clone failed.
        std::map<ElementId, ElementId> CopyWithoutMoving(IDocument& document, const std::vector<ElementId>& ids, const ElementId& modelViewId)
        {
            CopyContext context(ids, modelViewId);
            std::vector<std::wstring> refusals;
            std::vector<CopiedElement> elements = CollectElements(document, ids, context, refusals);
            // Refusals are posted before the early return, so the user learns the reason even when
            // nothing is copied at all. One refusal does not stop the others from being copied.
            for (const std::wstring& reason : refusals)
                if (!reason.empty())
                    UserTransactionUtils::PostTransactionError(&document, ITransactionError::CreateGeneralError(3, reason));
            if (elements.empty() || !CloneElements(elements))
                return {};
            const std::map<ElementId, ElementId> copyIds = AddClones(document, elements);
            // Runs in a loop of its own after all copies are attached, so an update can find the
            // other copies in the document.
            for (const CopiedElement& element : elements)
                UpdateAfterCopy(*element.Copy, context);
            for (const CopiedElement& element : elements)
                for (const ElementId& parentId : ParentIds(*element.Source).Weak)
                {
                    const auto copiedParent = copyIds.find(parentId);
                    if (copiedParent != copyIds.end())
                        UpdateForWeakParentCopied(*element.Copy, *document.GetElement(parentId), *document.GetElement(copiedParent->second));
                }
            if (GetCopiedCallback())
                GetCopiedCallback()(&document, copyIds);
            return copyIds;
        }

        // A helper raises its element, a group's all members; others come to the storey at their new height. What is left of the move follows.
        void MoveCopies(IDocument& document, const std::map<ElementId, ElementId>& copyIds, const Vector3d& move, const ICopyOperator::RaiseCallback& raise)
        {
            std::set<ElementId> movedIds;
            for (const auto& [sourceId, copyId] : copyIds)
                movedIds.insert(copyId);
            // Splits the move for the helpers, which take the vertical and the horizontal part in
            // separate calls.
            const IPasteMoveContext pasteContext(move.GetZ(), Vector2d(move.GetX(), move.GetY()));
            std::map<ElementId, OwnerPtr<IPasteHelper>> helpers;
            std::set<ElementId> raisedIds;
            for (const ElementId& id : movedIds)
            {
                const IElement* const copy = document.GetElement(id);
                const auto* const component = copy ? copy->GetElementCopyPasteComponent() : nullptr;
                OwnerPtr<IPasteHelper> helper = component ? component->GetPasteHelper() : nullptr;
                if (!helper)
                    continue;
                // For a purely horizontal move the helper is not asked to rise, and then no group
                // member counts as raised.
                const bool isRaised = move.GetZ() != 0 && helper->TranslateAlongZDirection(pasteContext);
                if (const IGroup* const group = isRaised ? ObjectCast<IGroup>(copy) : nullptr)
                    raisedIds.merge(group->GetMemberIds());
                helpers[id] = std::move(helper);
            }
            std::map<double, std::vector<IElement*>> others; // by how far they are still to rise
            // Sorts the copies without a helper by the height still missing. With a move of 3000
            // upwards, a copy that raise lifted by 2800 goes under 200, one without a raise
            // callback under 3000, and a member of a raised group under 0, without raise being
            // called for it.
            for (const ElementId& id : movedIds)
                if (IElement* const copy = helpers.contains(id) ? nullptr : document.GetElement(id))
                    others[raisedIds.contains(id) ? 0 : move.GetZ() - (raise ? raise(*copy) : 0)].push_back(copy);

            if (GetMoveCallback())
                GetMoveCallback()(movedIds);
            for (const auto& [id, helper] : helpers)
                if (move.GetX() != 0 || move.GetY() != 0)
                    helper->TranslateInXYPlane(pasteContext);
            // Copies with the same remaining rise share one move context. When the storey change
            // covered the whole height and there is no horizontal part, nothing is left and the
            // group is skipped.
            for (const auto& [rise, copies] : others)
            {
                const Vector3d left(move.GetX(), move.GetY(), rise);
                if (left.IsZero(0))
                    continue;
                const OwnerPtr<IElementMoveContext> context = IElementMoveContext::CreateElementMoveContext(&document, movedIds, left);
                for (IElement* const copy : copies)
                    if (auto* const transformation = copy->GetTransformationComponent())
                        transformation->Translate(*context);
                    else
                        MovePositionAndGraphics(*copy, left);
            }
            if (GetMoveCallback())
                GetMoveCallback()({});
        }
    } // namespace

    ICopyOperator* ICopyOperator::Get()
    {
        static auto* const copyOperator = new ICopyOperator();
        return copyOperator;
    }

    // Copies without a target view and without a move. The map may also hold elements that came
    // along, so the copy is looked up by the id of the element; it is missing when the element
    // refused or could not be cloned.
    IElement* ICopyOperator::CopyElement(IElement* element)
    {
        if (!element || !element->GetDocument())
            return Warn(L"pElement为空");
        IDocument& document = *element->GetDocument();
        TransactionSteps::BeforeEdit(&document);
        const std::map<ElementId, ElementId> copyIds = CopyWithoutMoving(document, {element->GetElementId()}, ElementId());
        const auto copyId = copyIds.find(element->GetElementId());
        return copyId == copyIds.end() ? nullptr : document.GetElement(copyId->second);
    }

    std::map<ElementId, ElementId> ICopyOperator::CopyElements(IDocument* document, const std::vector<ElementId>& ids, const ElementId& modelViewId,
                                                               const Vector3d& move)
    {
        if (!document)
            return Warn(L"pDocument为空");
        TransactionSteps::BeforeEdit(document);
        // The storey callback is asked only for a vertical move, and before any copy exists. It
        // may answer an empty function, and then the copies rise by the full distance in
        // MoveCopies.
        const RaiseCallback raise = move.GetZ() != 0 && GetStoreyCallback() ? GetStoreyCallback()(document, move.GetZ(), modelViewId) : nullptr;
        const std::map<ElementId, ElementId> copyIds = CopyWithoutMoving(*document, ids, raise ? ElementId() : modelViewId); // the new storey has the view
        if (!copyIds.empty() && !move.IsZero(0))
            MoveCopies(*document, copyIds, move, raise);
        return copyIds;
    }

    // Replaces the callback set before, for the whole process; an empty function switches it off,
    // and vertical moves then leave the storeys alone.
    void ICopyOperator::SetStoreyCallback(StoreyCallback callback)
    {
        GetStoreyCallback() = std::move(callback);
    }

    void ICopyOperator::SetMoveCallback(MoveCallback callback)
    {
        GetMoveCallback() = std::move(callback);
    }

    void ICopyOperator::SetCopiedCallback(CopiedCallback callback)
    {
        GetCopiedCallback() = std::move(callback);
    }
} // namespace zund
