// Elbows, tees, crosses, transitions and the other fittings of all kinds of curves, and their types.
#pragma once

#include "TavoModelInterface/IMepElement.h"

namespace tavo
{
    struct MepInstanceInput;

    class IMepFittingType : public IMepInstanceType
    {
    public:
        ZUND_OBJECT(tavo::IMepFittingType, IMepInstanceType)
        virtual void SetPartType(FittingPartType type) = 0; // whoever loads the family says what it is
        virtual FittingPartType GetPartType() const = 0;

        FittingPartType GetFittingPartType() const; // as set, else as the type's parameter says
    };

    class IMepFitting : public IMepInstance
    {
    public:
        ZUND_OBJECT(tavo::IMepFitting, IMepInstance)
        static IMepFitting* Create(const MepInstanceInput& input); // of its type's kind
        zund::ElementId GetMepSystemId() const override;           // the first that a connector has
        virtual MEPDisciplineId GetMepDiscipline() const = 0;
        virtual zund::ElementId GetModelViewId() const = 0; // of a fitting that shows in one view only
        virtual RegenDataId GetShouldUpdateDriveParameterLaterRdId() const = 0;
        virtual zund::ElementId GetMepFittingInsulationId() const = 0;
        virtual bool SetMepFittingInsulationId(const zund::ElementId& id) = 0;

        FittingPartType GetFittingPartType() const;
        IMepFittingType* GetMepFittingType() const;

        // The fitting classes call these first, and add what is their own.
        void UpdateForWeakParentDeletion(const std::set<zund::ElementId>& deletedIds) override;
        void ReportParents(zund::IElementParentReporter& reporter) const override;
        void Report(const zund::ICopyContext& context, zund::ICopyStrategyReporter& reporter) const override;
        void UpdateAfterCopy(const zund::ICopyContext& context) override; // the copy joins its system
    };
} // namespace tavo
