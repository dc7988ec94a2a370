#include "TavoModel/MepCalculatorController/MepCalculatorController.h"

#include <map>

#include "TavoModel/MepElement/ServedDocument.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        std::map<const IDocument*, OwnerPtr<MepCalculatorController>> s_Controllers;
    }

    bool MepCalculatorController::SetMode(int32_t mode)
    {
        if (std::exchange(m_Mode, mode) != mode && m_pDocument && m_pDocument->GetRegenerator())
            m_pDocument->GetRegenerator()->ForgetReaders();
        return true;
    }

    IMepCalculatorController* MepCalculatorController::CreateMepCalculatorController(const IDocument* document)
    {
        const auto [controller, isNew] = s_Controllers.try_emplace(document);
        if (!isNew)
            return Warn(L"单个文档只能创建一个机电专属关联更新控制器");
        controller->second = std::make_unique<MepCalculatorController>(document);
        return controller->second.get();
    }

    IMepCalculatorController* MepCalculatorController::GetMepCalculatorController(const IDocument* document)
    {
        const auto controller = s_Controllers.find(document);
        if (controller == s_Controllers.end())
            return Warn(L"单个文档未创建机电专属关联更新控制器");
        return controller->second.get();
    }

    void MepCalculatorController::DeleteMepCalculatorController(const IDocument* document)
    {
        s_Controllers.erase(document);
    }

    MepCalculatorControllerOnCreatedDocument* MepCalculatorControllerOnCreatedDocument::Get()
    {
        static MepCalculatorControllerOnCreatedDocument handler;
        return &handler;
    }

    void MepCalculatorControllerOnCreatedDocument::On(IDocumentEventArgs* args)
    {
        const IDocument* const document = GetServedDocument(args);
        if (!document)
            return;
        const int32_t kind = args->GetEventKind();
        if (kind == 0 || kind == 1)
        {
            if (!MepCalculatorController::CreateMepCalculatorController(document))
                Warn(L"pMepCalculatorController为空");
        }
        else if (kind == 4)
        {
            if (!MepCalculatorController::GetMepCalculatorController(document))
                return void(Warn(L"pMepCalculatorController为空"));
            MepCalculatorController::DeleteMepCalculatorController(document);
        }
    }
} // namespace tavo
