#include "TavoCommonData/CheckUtils.h"

#include <set>

#include "ZundDatabase/NdbField.h"
#include "ZundFoundation/DebugModes.h"
#include "ZundModel/IDocument.h"
#include "ZundModel/LinkedDocuments.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        class MissingIdCollector final : public NdbFieldVisitor
        {
        public:
            explicit MissingIdCollector(const IDocument& document) : m_Document(document) {}
            void VisitElementId(ElementId& id) override
            {
                if (id.IsValid() && !m_Document.GetElement(id))
                    m_Ids.insert(id);
            }
            const std::set<ElementId>& GetIds() const { return m_Ids; }

        private:
            const IDocument& m_Document;
            std::set<ElementId> m_Ids;
        };

        // Previews come and go, and proxies name elements of a linked document.
        bool IsChecked(const IElement& element)
        {
            return !element.IsTransient() && !ObjectCast<ILinkElementProxy>(&element) && !ObjectCast<ILinkModelViewProxy>(&element);
        }

        void CheckElement(const IDocument& document, const IElement& element)
        {
            const OwnerPtr<NdbObject> copy = NdbObjectUtils::Clone(element); // a visit may put maps in another order
            if (!copy)
                return;
            MissingIdCollector missing(document);
            NdbObjectUtils::VisitState(*copy, missing);
            for (const ElementId& id : missing.GetIds())
                if (id != IElementPosition::GetAssociatedPlaneId(&element)) // whose level is deleted stays where it was
                    Warn(L"元素" + std::to_wstring(element.GetElementId().GetValue()) + L"引用的元素" + std::to_wstring(id.GetValue()) + L"不存在");
        }
    } // namespace

    void CheckUtils::CheckDocumentConsistencyByDebugControl()
    {
        if (!CheckDocumentConsistency.IsOn)
            return;
        for (const IDocument* const document : IDocumentManager::Get()->GetDocuments())
            for (const IElement* const element : document->GetAllElements())
                if (IsChecked(*element))
                    CheckElement(*document, *element);
    }
} // namespace tavo
