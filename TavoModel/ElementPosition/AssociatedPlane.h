// What both kinds of associated plane do alike: they name a plane, as a rule a level, and show the user that choice and the
// element's heights above it as parameters. Heights are stored in the position geometry alone.
#pragma once

#include <algorithm>
#include <vector>

#include "TavoModel/MepElement/ValueRefusal.h"
#include "TavoModelInterface/IMepPositions.h"
#include "ZundModel/IElement.h"
#include "ZundModel/PlanPosition.h"

namespace tavo
{
    namespace AssociatedPlaneUtils
    {
        // A default frame, or a height of 0 from the function below, stands for a plane that can't
        // be found.
        zund::Coordinate3d GetPlaneCoordinate3d(const zund::IElement* owner, const zund::ElementId& planeId);
        double GetPlaneHeight(const zund::IElement* owner, const zund::ElementId& planeId);
        // Announces the move to the other plane, if it is told to, before the id changes.
        bool ChangePlane(zund::IElement* owner, zund::NdbObject* plane, zund::ElementId& planeId, const zund::ElementId& newId, bool isAnnounced);

        int GetDefinitionId(const zund::IElement* owner, const zund::UniIdentity& uid);
        // The overload follows the type of the value: an id for the choice of plane, a double for
        // a height. Both give null if the parameter can't be created.
        zund::OwnerPtr<zund::IParameter> MakeParameter(const zund::IElement* owner, const zund::UniIdentity& uid, const zund::ElementId& value);
        zund::OwnerPtr<zund::IParameter> MakeParameter(const zund::IElement* owner, const zund::UniIdentity& uid, double value);
    } // namespace AssociatedPlaneUtils

    // TInterface supplies the owner, the plane id and the setters; a derived class adds the
    // plane's uid and its list of heights. From these two the template answers every parameter
    // question: it turns each uid into a definition id and compares that with the id asked for.
    template <class TInterface>
    class AssociatedPlane : public TInterface
    {
    public:
        zund::Coordinate3d GetBasePlaneCoordinate3d() const override
        {
            return AssociatedPlaneUtils::GetPlaneCoordinate3d(this->GetOwnerElement(), this->GetAssociatedPlaneId());
        }
        // Base plane and associated plane are one and the same id here, so both pairs of accessors
        // read and write the same thing.
        zund::ElementId GetBasePlaneId() const override { return this->GetAssociatedPlaneId(); }
        bool SetBasePlaneId(const zund::ElementId& id) override { return this->SetAssociatedPlaneId(id); }
        double GetBasePlaneHeight() const override { return AssociatedPlaneUtils::GetPlaneHeight(this->GetOwnerElement(), this->GetAssociatedPlaneId()); }

        void ReportParameterDefinitions(std::vector<int>* ids) const override
        {
            if (!ids)
                return void(zund::Warn(L"pParamDefUids为空"));
            // HasNativeParameter searches this very list, so a parameter added here is also
            // recognised there.
            ids->push_back(GetId(GetPlaneUid()));
            for (const Height& height : GetHeights())
                ids->push_back(GetId(height.Uid));
        }

        zund::OwnerPtr<zund::IParameter> GetNativeParameter(int definitionId) const override
        {
            if (definitionId == GetId(GetPlaneUid()))
                return AssociatedPlaneUtils::MakeParameter(this->GetOwnerElement(), GetPlaneUid(), this->GetAssociatedPlaneId());
            for (const Height& height : GetHeights())
                if (definitionId == GetId(height.Uid))
                    return AssociatedPlaneUtils::MakeParameter(this->GetOwnerElement(), height.Uid, (this->*height.Get)());
            return nullptr;
        }

        bool SetNativeParameter(const zund::IParameter* parameter, std::wstring* error) override
        {
            if (!parameter)
                return zund::Warn(L"param is null.");
            // The right side of each || runs only when the check on its left fails, and so gives
            // the reason for the refusal. With two heights, writing the second is refused as
            // OnlyShown. An id that belongs to no parameter here passes IsParameterModifiable, but
            // then fails the comparison with the first height and gives false without a reason.
            return WriteOrTellWhy(error, [&] {
                // IsPlane is asked of any id here, even an invalid one, which ChangePlane by
                // itself would let through.
                if (parameter->GetParameterDefinitionId() == GetId(GetPlaneUid()))
                    return (zund::IsPlane(this->GetOwnerElement(), parameter->GetValueAsElementId()) || RefuseValue(WrongLevel)) &&
                           this->SetAssociatedPlaneId(parameter->GetValueAsElementId());
                return (IsParameterModifiable(parameter->GetParameterDefinitionId()) || RefuseValue(OnlyShown)) &&
                       parameter->GetParameterDefinitionId() == GetId(GetHeights().front().Uid) && this->SetBasePlaneOffset(parameter->GetValueAsDouble());
            });
        }

        bool HasNativeParameter(int definitionId) const override
        {
            std::vector<int> ids;
            ReportParameterDefinitions(&ids);
            return std::find(ids.begin(), ids.end(), definitionId) != ids.end();
        }

        bool IsParameterModifiable(int definitionId) const override
        {
            const std::vector<Height> heights = GetHeights();
            // Skips the first height, the writable one, and therefore needs a list of at least
            // one. Only the later heights give false; the plane's id and ids unknown here give
            // true.
            return std::none_of(heights.begin() + 1, heights.end(), [&](const Height& height) { return definitionId == GetId(height.Uid); });
        }

        bool GetRegenDataId(int definitionId, RegenDataId& id) const override
        {
            const zund::IElement* const pElement = this->GetOwnerElement();
            if (!pElement)
                return zund::Warn(L"pElement为空");
            const zund::IElementPosition* const pElementPosition = pElement->GetElementPosition();
            if (!pElementPosition)
                return zund::Warn(L"pElementPosition为空");
            const bool isPlane = definitionId == GetId(GetPlaneUid());
            // Only the plane and the first height have regeneration data of their own. For any
            // other id the result is false and the output id stays as it was.
            if (!isPlane && definitionId != GetId(GetHeights().front().Uid))
                return false;
            id = isPlane ? pElementPosition->GetAssociatedPlaneRdId() : pElementPosition->GetAssociatedPlaneOffsetRdId();
            return true;
        }

    protected:
        // Ties a parameter to the getter that supplies its value, so a derived class adds a height
        // by adding an entry.
        struct Height
        {
            zund::UniIdentity Uid;
            double (TInterface::*Get)() const;
        };
        virtual const zund::UniIdentity& GetPlaneUid() const = 0;
        // Must never be empty: front() and begin() + 1 are used on it without a check.
        virtual std::vector<Height> GetHeights() const = 0; // the first can be written

    private:
        // Asks the library of the owner's document each time, so the answer follows the owner.
        int GetId(const zund::UniIdentity& uid) const { return AssociatedPlaneUtils::GetDefinitionId(this->GetOwnerElement(), uid); }
    };
} // namespace tavo
