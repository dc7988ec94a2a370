// What the fittings of all kinds of curves have in common: the data on an instance of a fitting family. A kind adds its fields,
// OwnerElement, ConnectorManager and ModelViewId among them, and s_Shapes, the shapes that follow what they join. One that can
// be insulated keeps the id of its insulation.
#pragma once

#include "TavoModel/Connector/ConnectorManager.h"
#include "TavoModel/MepElement/ElementRegenData.h"
#include "TavoModel/MepSystem/MepSystemMembers.h"
#include "TavoModel/PipingFitting/FittingCalculators.h"
#include "TavoModel/PipingFitting/MepFittingComponents.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundDatabase/NdbDataChange.h"
#include "ZundModel/Copying.h"

namespace tavo
{
    // Self is the concrete fitting class. The fields live there, and the methods here reach them
    // through GetSelf at compile time, so Self must declare them under the expected names and let
    // this base access them.
    template <class Self, class Interface>
    class MepFittingObject : public zund::NdbObjectSchematic, public Interface
    {
    public:
        static Self* Create(const MepInstanceInput& input) // null, and nothing left in the document, when it fails
        {
            auto created = std::make_unique<Self>();
            // Taken before the move, because created is null afterwards. The pointer is returned
            // only when the instance exists; on failure the object has been given away and must
            // not be used.
            Self* const fitting = created.get();
            const std::wstring name = fitting->GetClassSchema()->GetName() + L"实例";
            return CreateFittingInstance(input, name, Self::GetImplementationUid(), std::move(created)) ? fitting : nullptr;
        }

        bool SetOwnerElement(zund::IElement* element) override
        {
            if (!element)
                return zund::Warn(L"无效pOwnerElement");
            // The element is stored before the connector manager is checked, so a fitting without
            // a manager returns false but still knows its owner. The manager has to exist before
            // this call to be given the same owner.
            GetSelf().m_OwnerElement = element;
            if (!GetSelf().m_ConnectorManager)
                return zund::Warn(L"无效pConnectorMng");
            GetSelf().m_ConnectorManager->SetOwnerElement(element);
            return true;
        }
        // The non-const getters go through FieldForWrite and the const ones read the field
        // directly, so code that only reads should use a const fitting.
        zund::IElement* GetOwnerElement() override { return zund::FieldForWrite(this, GetSelf().m_OwnerElement); }
        const zund::IElement* GetOwnerElement() const override { return GetSelf().m_OwnerElement; }
        void ReportParents(zund::IElementParentReporter& reporter) const override
        {
            Interface::ReportParents(reporter);
            // A weak parent: the fitting outlives its insulation, and UpdateForWeakParentDeletion
            // then clears the id. The view below is reported as a strong one.
            if (GetMepFittingInsulationId().IsValid())
                reporter.ReportWeak(GetMepFittingInsulationId());
            if (GetModelViewId().IsValid())
                reporter.ReportStrong(GetModelViewId());
        }
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override
        {
            // Compared before the base method runs, so the test does not depend on what that
            // method does to the system id.
            if (deletedIds.contains(this->GetMepSystemId()))
                MepSystemMembers::ResetStyle(GetSelf().m_OwnerElement);
            Interface::UpdateForWeakParentDeletion(deletedIds);
            if (GetMepFittingInsulationId().IsValid() && deletedIds.contains(GetMepFittingInsulationId()))
                SetMepFittingInsulationId(zund::ElementId());
        }
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override
        {
            Interface::Report(context, reporter);
            // Makes the insulation go along when the fitting is copied.
            if (GetMepFittingInsulationId().IsValid())
                reporter.ReportToCopy(GetMepFittingInsulationId());
        }
        // The shapes come from Self, so each kind decides which of them follow the connected
        // curves.
        void GetCalculators(zund::ICalculatorCollection* calculators) const override { AddFittingCalculators(*this, Self::s_Shapes, calculators); }

        IConnectorManager* GetConnectorManager() override { return zund::FieldForWrite(this, GetSelf().m_ConnectorManager).get(); }
        const IConnectorManager* GetConnectorManager() const override { return GetSelf().m_ConnectorManager.get(); }
        zund::ElementId GetModelViewId() const override { return GetSelf().m_ModelViewId; }
        bool SetModelViewId(const zund::ElementId& id) { return zund::AssignField(this, GetSelf().m_ModelViewId, id); }
        // The default for kinds without insulation. The invalid id makes the insulation steps
        // above do nothing; a kind that can be insulated has to override this getter and the
        // setter together.
        zund::ElementId GetMepFittingInsulationId() const override { return {}; }
        bool SetMepFittingInsulationId(const zund::ElementId&) override { return true; } // there is none to remember
        RegenDataId GetShouldUpdateDriveParameterLaterRdId() const override
        {
            // Created once for each Self, as every instantiation of the template has its own
            // static. The schema name keeps the kinds of data apart, and the owner element then
            // makes the id particular to one fitting.
            static const int s_Kind = CreateDataKinds(GetSelf().GetClassSchema()->GetName(), {L"ShouldUpdateDriveParameterLater"}).front();
            return GetElementRdId(GetSelf().m_OwnerElement, s_Kind);
        }

    protected:
        // A fitting that shows in one view only.
        static Self* CreateInView(const MepInstanceInput& input, const zund::ElementId& modelViewId)
        {
            // Tested before Create, so a bad view id leaves no fitting behind in the document.
            if (!modelViewId.IsValid())
                return zund::Warn(L"视图ElementId无效");
            Self* const pFitting = Create(input);
            if (!pFitting)
                return zund::Warn(L"创建pFitting失败");
            pFitting->SetModelViewId(modelViewId);
            return pFitting;
        }

    private:
        Self& GetSelf() { return static_cast<Self&>(*this); }
        const Self& GetSelf() const { return static_cast<const Self&>(*this); }
    };
} // namespace tavo
