// Managers that came later than the document: it gets those that it lacks, empty as in a new one, and keeps those that it has.
// Those that every new document begins with are there before the first step.
#include "TavoModel/DocUpgrate/DocUpgrade.h"
#include "TavoModel/GRepHolderManager/GraphicsElementShapeHolderManager.h"
#include "TavoModel/MepElement/UniqueElement.h"
#include "TavoModel/SpaceFunction/MepSpaceFunctionManager.h"
#include "TavoModel/SpaceFunction/TimeAssignManager.h"
#include "TavoModel/UnitConvert/UnitConverterManager.h"
#include "TavoModel/ViewUnderlay/MepViewUnderlayManager.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        template <class Manager>
        void AddIfMissing(IDocument& document, const wchar_t* failure)
        {
            if (!GetUniqueObject<Manager>(&document) && !Manager::Create({&document}))
                Warn(failure);
        }

        // Its records take the manager's element as theirs.
        template <class Manager>
        void LinkRecords(const IDocument& document)
        {
            if (Manager* const manager = GetUniqueObject<Manager>(&document))
                manager->SetOwnerElement(manager->GetOwnerElement());
        }
    } // namespace

    void DocUpgradeShapeHolderManager(IDocument& document)
    {
        GraphicsElementShapeHolderManager::CreateInDocumentExceptExist(&document);
    }

    void DocUpgradeViewUnderlayManager(IDocument& document)
    {
        AddIfMissing<MepViewUnderlayManager>(document, L"pViewUnderlayManager创建失败");
    }

    void DocUpgradeSpaceFunctionManager(IDocument& document)
    {
        AddIfMissing<MepSpaceFunctionManager>(document, L"pMepSpaceFunctionManager创建失败");
    }

    void DocUpgradeTimeAssignManager(IDocument& document)
    {
        AddIfMissing<TimeAssignManager>(document, L"pTimeAssignManager创建失败");
    }

    void DocUpgradeSpaceFunctionManager_1(IDocument& document)
    {
        LinkRecords<MepSpaceFunctionManager>(document);
    }

    void DocUpgradeTimeAssignManager_1(IDocument& document)
    {
        LinkRecords<TimeAssignManager>(document);
    }

    void DocUpgradeUnitConverterManager(IDocument& document)
    {
        if (IUnitConverterManager* const manager = UnitConverterManager::Get(&document))
            for (const auto& [unitType, name] : TavoUnitDefinitionUtils::GetAllTavoUnitTypes())
                if (!manager->HasUnitConverter(unitType))
                    manager->CreateUnitConerter(unitType);
    }

    void DocUpgradeUnitConverterManager3(IDocument& document)
    {
        IUnitConverterManager* const manager = UnitConverterManager::Get(&document);
        if (manager && manager->HasUnitConverter(GetUnitUid_TavoConsumptionPower()))
            manager->DeleteUnitConverter(GetUnitUid_TavoConsumptionPower()); // its units have changed
        DocUpgradeUnitConverterManager(document);
    }
} // namespace tavo
