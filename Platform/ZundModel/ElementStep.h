// One of the platform's own steps of regeneration: what it reads, what it makes, and the function that makes it.
#pragma once

#include <functional>

#include "ZundModel/IElement.h"
#include "ZundModel/Regeneration.h"

namespace zund
{
    class ElementStep final : public ICalculator
    {
    public:
        ElementStep(IElement* target, const wchar_t* name, const RegenDataId& output, std::vector<RegenDataId> inputs, std::function<void()> action)
            : m_pTarget(target), m_pName(name), m_Output(output), m_Inputs(std::move(inputs)), m_Action(std::move(action))
        {
        }

        void ReportInputDataIds(std::vector<RegenDataId>* ids) const override { ids->insert(ids->end(), m_Inputs.begin(), m_Inputs.end()); }
        void Execute() override { m_Action(); }
        std::wstring GetCalculatorName() const override { return m_pName; }
        IDocument* GetDocument() const override { return m_pTarget->GetDocument(); }
        const RegenDataId& GetRegenDataId() const override { return m_Output; }
        IElement* GetTarget() const override { return m_pTarget; }

    private:
        IElement* m_pTarget;
        const wchar_t* m_pName;
        RegenDataId m_Output;
        std::vector<RegenDataId> m_Inputs;
        std::function<void()> m_Action;
    };
} // namespace zund
