// The panel of a system: what its kind keeps of flow and pressure. A kind adds its id and its owner, and the table of its parameters.
#pragma once

#include "TavoModel/MepElement/ComponentOwner.h"
#include "TavoModel/MepElement/TableCustomizer.h"

namespace tavo
{
    class MepSystemPanelBase : public zund::NdbObjectSchematic, public zund::IElementParametersCustomizer
    {
    public:
        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring*) override { return parameter ? true : zund::Warn(L"pParameter为空"); }
        void ReportParameterDefinitions(std::vector<int>*) const override {}
        bool IsPresetParameter(const zund::UniIdentity&) const override { return false; }
        void FilterParameterValues(const zund::UniIdentity&, std::vector<zund::OwnerPtr<zund::IParameterValueStorage>>&) const override {}
    };

    template <class System>
    using MepSystemPanel = TableCustomizer<System, MepSystemPanelBase>;
} // namespace tavo
