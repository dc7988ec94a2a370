#include "TavoModel/ViewGraphicsStyle/MepViewGraphicsStyle.h"

#include "TavoModelInterface/TavoKeys.h"
#include "ZundModel/IModelView.h"

using namespace zund;

ZUND_REGISTER_CLASS(tavo::MepViewGraphicsStyle)

namespace tavo
{
    IMepViewGraphicsStyle* MepViewGraphicsStyle::Create(const MepViewGraphicsStyleCreationData& input)
    {
        if (!input.Document)
            return Warn(L"pDoc为空");
        const IModelView* const pModelView = ObjectCast<IModelView>(input.Document->GetElement(input.ModelViewId));
        if (!pModelView)
            return Warn(L"pModelView为空");
        IExternalDataComponent* const component = pModelView->GetExternalDataComponent();
        if (ObjectCast<IMepViewGraphicsStyle>(component->GetExternalData(TavoExternalDataKey::MepViewGraphicsStyle)))
            return Warn(L"当前视图的MepViewGraphicsStyle已存在，创建失败");
        auto style = std::make_unique<MepViewGraphicsStyle>();
        MepViewGraphicsStyle* const created = style.get();
        for (const auto& [category, value] : input.CategoryStyles)
            created->m_CategoryToMepViewGraphicsStyle.emplace(category, Data(value));
        for (const auto& [systemTypeId, value] : input.SystemTypeStyles)
            created->m_SystemTypeToMepViewGraphicsStyle.emplace(systemTypeId, Data(value));
        component->SetExternalData(TavoExternalDataKey::MepViewGraphicsStyle, std::move(style));
        return created;
    }

    void MepViewGraphicsStyle::UpdateForWeakParentDeletion(const std::set<ElementId>& deletedIds)
    {
        std::erase_if(FieldForWrite(this, m_SystemTypeToMepViewGraphicsStyle), [&](const auto& entry) { return deletedIds.contains(entry.first); });
    }

    void MepViewGraphicsStyle::ReportParents(IElementParentReporter& reporter) const
    {
        const auto reportStyle = [&](const Data& entry) {
            if (entry.GetGraphicsStyleId().IsValid())
                reporter.ReportWeak(entry.GetGraphicsStyleId());
        };
        for (const auto& [systemTypeId, entry] : m_SystemTypeToMepViewGraphicsStyle)
        {
            reporter.ReportWeak(systemTypeId);
            reportStyle(entry);
        }
        for (const auto& [category, entry] : m_CategoryToMepViewGraphicsStyle)
            reportStyle(entry);
    }
} // namespace tavo
