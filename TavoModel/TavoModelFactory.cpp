#include "TavoModel/TavoModelFactory.h"

#include "TavoModel/TavoElementChangeObserver/TavoElementChangeObserver.h"
#include "TavoModel/UnitConvert/UnitConverterManager.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        TavoModelFactory s_Factory;
    }

    TavoModelFactory::TavoModelFactory()
    {
        m_pFactory = this;
    }

    TavoModelFactory::~TavoModelFactory()
    {
        m_pFactory = nullptr;
    }

    IUnitConverterManager* TavoModelFactory::GetUnitConverterManager(const IDocument* document)
    {
        return UnitConverterManager::Get(document);
    }

    IUnitConverterManager* TavoModelFactory::CreateUnitConverterManager(IDocument* document)
    {
        return UnitConverterManager::Create(document);
    }

    void TavoModelFactory::GetChangedElementIdsInCurrentUserTransaction(const IDocument* document, std::vector<ElementId>* created,
                                                                        std::vector<ElementId>* deleted, std::vector<ElementId>* changed)
    {
        TavoElementChangeObserver* const pTavoElementChangeObserver = TavoElementChangeObserver::Get();
        if (!pTavoElementChangeObserver)
            return void(Warn(L"pTavoElementChangeObserver为空"));
        pTavoElementChangeObserver->GetChangedElementIdsInCurrentUserTransaction(document, created, deleted, changed);
    }
}
