/*
 * Keeps one controller per document in a static table, where it is stored and found by the
 * document. The event handler creates it for a served document that is new or opened; until then
 * GetMepCalculatorController warns and gives null. A change of mode reaches the document's
 * regenerator, which is told to forget its readers.
 */
#include "TavoModel/MepCalculatorController/MepCalculatorController.h"

#include "TavoModel/MepElement/PerDocument.h"
#include "TavoModel/MepElement/ServedDocument.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        PerDocument<MepCalculatorController> s_Controllers;
    }

    bool MepCalculatorController::SetMode(int32_t mode)
    {
        // std::exchange stores the mode and yields the former one: from 0 to 1 the readers are
        // forgotten, from 1 to 1 nothing more happens. Without a regenerator the mode is still
        // stored.
        if (std::exchange(m_Mode, mode) != mode && m_pDocument && m_pDocument->GetRegenerator())
            m_pDocument->GetRegenerator()->ForgetReaders();
        return true;
    }

    IMepCalculatorController* MepCalculatorController::CreateMepCalculatorController(const IDocument* document)
    {
        MepCalculatorController* const controller = s_Controllers.Add(document, std::make_unique<MepCalculatorController>(document));
        if (!controller)
            return Warn(L"单个文档只能创建一个机电专属关联更新控制器");
        return controller;
    }

    IMepCalculatorController* MepCalculatorController::GetMepCalculatorController(const IDocument* document)
    {
        MepCalculatorController* const controller = s_Controllers.Find(document);
        if (!controller)
            return Warn(L"单个文档未创建机电专属关联更新控制器");
        return controller;
    }

    MepCalculatorControllerOnCreatedDocument* MepCalculatorControllerOnCreatedDocument::Get()
    {
        static MepCalculatorControllerOnCreatedDocument handler;
        return &handler;
    }

    void MepCalculatorControllerOnCreatedDocument::On(IDocumentEventArgs* args)
    {
        const IDocument* const document = GetServedDocument(args);
        if (document && IsNewOrOpened(*args) && !MepCalculatorController::CreateMepCalculatorController(document))
            Warn(L"pMepCalculatorController为空");
    }
} // namespace tavo
