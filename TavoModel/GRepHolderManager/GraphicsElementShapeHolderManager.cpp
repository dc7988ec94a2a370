/*
 * Finds the holder element of a shared shape from its key, and makes holders and tables on demand.
 * A lookup takes two steps: the manager maps the key's table value to a table element, and that
 * table maps the key to a holder element. The manager stores ids, not pointers, so each lookup
 * goes through the document again and notices a table that is gone. CreateInDocumentExceptExist
 * sets up the one manager of a document. Missing arguments end in a warning and an empty result.
 * The functions for text and sizes keep the hashes of keys in step with their comparison.
 */
#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolderManager.h"

#include <charconv>
#include <cmath>

#include "TavoModel/GRepHolderManager/EndOfTransactionProcessorClearElementGRepHolder.h"
#include "TavoModel/MepElement/ServedDocument.h"
#include "TavoModel/MepElement/UniqueElement.h"
#include "TavoModelInterface/TavoIModelFactory.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::GraphicsElementShapeHolderManager)

namespace tavo
{
    // This is the 64-bit FNV-1a hash, fed with two bytes for each character: L'A' gives 0x41, then
    // 0x00. Changing a constant or the order of the bytes would no longer match values that are
    // already stored.
    uint64_t HashHolderKeyText(std::wstring_view text)
    {
        uint64_t hash = 14695981039346656037u;
        for (const wchar_t c : text)
            for (const int shift : {0, 8}) // as UTF-16, the low byte first
                hash = (hash ^ ((static_cast<uint32_t>(c) >> shift) & 0xFF)) * 1099511628211u;
        return hash;
    }

    namespace
    {
        double Round(double size)
        {
            // Snaps to the nearest multiple of DOUBLE_EPS, halves away from zero. With a step e,
            // 2.4e becomes 2e and 2.5e becomes 3e.
            return std::round(size / Constants::DOUBLE_EPS) * Constants::DOUBLE_EPS;
        }
    } // namespace

    std::wstring FormatHolderKeySize(double size)
    {
        char text[32];
        // Unlike the printf family, to_chars ignores the locale, so the decimal sign is a point
        // everywhere. Three digits give "150" for 150 and "1.23e+03" for 1234. So 1231 and 1234
        // share a text, and only AreHolderKeySizesEqual tells them apart.
        const char* const end = std::to_chars(text, text + sizeof text, Round(size), std::chars_format::general, 3).ptr;
        return {static_cast<const char*>(text), end};
    }

    bool AreHolderKeySizesEqual(double a, double b)
    {
        // The second test keeps equal sizes at equal texts, and so at equal hashes. With a step e,
        // 1.6e and 2.4e both round to 2e and are equal; 2.4e and 2.6e are closer but round to 2e
        // and 3e, so they are not. The first test is a quick way out.
        return std::abs(a - b) <= Constants::DOUBLE_EPS && Round(a) == Round(b); // most differ by far
    }

    IGraphicsElementShapeHolderManager* IGraphicsElementShapeHolderManager::Get(const IDocument* document)
    {
        TavoIModelFactory* const pFactory = TavoIModelFactory::Get();
        if (!pFactory)
            return Warn(L"pFactory为空");
        return pFactory->GetGraphicsElementShapeHolderManager(document);
    }

    GraphicsElementShapeHolderManager* GraphicsElementShapeHolderManager::Create(IDocument* document)
    {
        if (!document)
            return Warn(L"pDoc为空");
        // A second manager is refused with null; the one that exists is not returned.
        if (Get(document))
            return Warn(L"已有uniqeElement-pHolderManager");
        auto* const manager = CreateUniqueObject<GraphicsElementShapeHolderManager>(document, BuiltInCategoryUniIdentities::BICU_ELEMENT_GREP_HOLDER_MANAGER);
        if (!manager)
            return nullptr;
        manager->GetOwnerElement()->SetElementRegenerationComponent(std::make_unique<HolderGeneralRegenerationComponent>());
        EndOfTransactionProcessorClearElementGRepHolder::Register(document);
        return manager;
    }

    void GraphicsElementShapeHolderManager::CreateInDocumentExceptExist(IDocument* document)
    {
        if (!document)
            return void(Warn(L"pDoc为空"));
        if (!IsServedDocument(*document))
            return;
        // Both ways end with the processor registered: here for a manager that is already there,
        // in Create for a new one.
        if (IGraphicsElementShapeHolderManager::Get(document))
            EndOfTransactionProcessorClearElementGRepHolder::Register(document);
        else if (!Create(document))
            Warn(L"pGraphicsElementShapeHolderManager创建失败");
    }

    GraphicsElementShapeHolderManager* GraphicsElementShapeHolderManager::Get(const IDocument* document)
    {
        return GetUniqueObject<GraphicsElementShapeHolderManager>(document);
    }

    GraphicsElementShapeHolderTable* GraphicsElementShapeHolderManager::FindTable(uint64_t tableKeyValue) const
    {
        const auto table = m_HolderTableKeyToHolderTableElementIds.find(tableKeyValue);
        if (table == m_HolderTableKeyToHolderTableElementIds.end())
            return nullptr;
        if (!m_OwnerElement || !m_OwnerElement->GetDocument())
            return Warn(L"pHolderManagerElement为空");
        // The entry can outlast its table element. The result is then null, as for an unknown
        // value, and the next creation makes a new table.
        return FindCacheObject<GraphicsElementShapeHolderTable>(m_OwnerElement->GetDocument(), table->second);
    }

    ElementId GraphicsElementShapeHolderManager::CreateGraphicsElementShapeHolder(OwnerPtr<HolderKey> key, OwnerPtr<IGraphicsElementShape> shape)
    {
        if (!key)
            return Warn(L"opKey为空");
        if (!shape)
            return Warn(L"opGraphicsElementShape为空");
        const uint64_t tableKeyValue = key->GetHolderTableKeyValue();
        GraphicsElementShapeHolderTable* table = FindTable(tableKeyValue);
        if (!table)
        {
            if (!m_OwnerElement)
                return Warn(L"pHolderManagerElement为空");
            table = GraphicsElementShapeHolderTable::Create(m_OwnerElement->GetDocument(), tableKeyValue);
            if (!table)
                return Warn(L"HolderTable创建失败");
            // The index operator adds the value or overwrites the id of a table that is gone, so a
            // value never has two tables listed.
            FieldForWrite(this, m_HolderTableKeyToHolderTableElementIds)[tableKeyValue] = table->GetOwnerElement()->GetElementId();
        }
        // The table value was read above, before the key is moved away here. A key that the table
        // already has gives an invalid id.
        return table->CreateGraphicsElementShapeHolder(std::move(key), std::move(shape));
    }

    bool GraphicsElementShapeHolderManager::HasGraphicsElementShapeHolder(const HolderKey* key) const
    {
        return GetGraphicsElementShapeHolderId(key).IsValid();
    }

    ElementId GraphicsElementShapeHolderManager::GetGraphicsElementShapeHolderId(const HolderKey* key) const
    {
        if (!key)
            return Warn(L"pKey为空");
        const GraphicsElementShapeHolderTable* const table = FindTable(key->GetHolderTableKeyValue());
        return table ? table->GetGraphicsElementShapeHolderId(key) : ElementId();
    }

    void GraphicsElementShapeHolderManager::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        // Without this, ids of deleted tables would stay in the map and go on being reported as
        // parents.
        std::erase_if(FieldForWrite(this, m_HolderTableKeyToHolderTableElementIds), [&](const auto& entry) { return deletedIds.contains(entry.second); });
    }

    void GraphicsElementShapeHolderManager::ReportParents(IElementParentReporter& reporter) const
    {
        // The set reports each table once and in the order of ids, whatever the order of the table
        // values.
        std::set<ElementId> tableIds;
        for (const auto& [value, tableId] : m_HolderTableKeyToHolderTableElementIds)
            tableIds.insert(tableId);
        for (const ElementId& tableId : tableIds)
            reporter.ReportWeak(tableId);
    }
} // namespace tavo
