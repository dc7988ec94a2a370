// Systems of earlier versions: their types know discipline and code, they hold no curves of other systems, and can be copied.
// Elements of all kinds carry the mark by which their kind is known.
#include "TavoModel/DocUpgrate/DocUpgrade.h"
#include "TavoModel/MepSystem/MepSystemComponents.h"
#include "TavoModel/MepSystem/MepSystemTypeObject.h"
#include "TavoModelInterface/ICableTray.h"
#include "TavoModelInterface/ICableTrayFitting.h"
#include "TavoModelInterface/ICoilPipe.h"
#include "TavoModelInterface/IConduit.h"
#include "TavoModelInterface/IConduitFitting.h"
#include "TavoModelInterface/IDuct.h"
#include "TavoModelInterface/IDuctFitting.h"
#include "TavoModelInterface/IDuctInsulation.h"
#include "TavoModelInterface/IMepAnnotationText.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFittingInsulation.h"
#include "TavoModelInterface/IModelSpace.h"
#include "TavoModelInterface/IPipe.h"
#include "TavoModelInterface/IPipeFitting.h"
#include "TavoModelInterface/IPipeInsulation.h"
#include "TavoModelInterface/ISpace.h"
#include "TavoModelInterface/IWire.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "TavoModelInterface/TavoCategoryUniIdentities.h"
#include "TavoModelInterface/TavoDocumentUtils.h"

using namespace zund;

namespace tavo
{
    namespace
    {
        using Categories = TavoCategoryUniIdentities;
        using Converter = TavoAndZundElementConverter;

        // Returns a list apart from the document's own, so callers can change the systems while
        // they loop over it.
        std::vector<IMepSystem*> GetSystems(const IDocument& document)
        {
            std::vector<IMepSystem*> systems;
            for (const UniIdentity& category : SystemCategories)
                for (IElement* const element : document.GetElementsByCategory(category))
                    if (IMepSystem* const system = Converter::ToMepSystem(element))
                        systems.push_back(system);
            return systems;
        }

        // A curve whose own system is of another type.
        bool IsStranger(const IMepSystem& system, const ElementId& memberId)
        {
            // A member that doesn't convert to a curve is no stranger and stays in the system.
            const IMepCurve* const curve = Converter::ToMepCurve(system.GetDocument()->GetElement(memberId));
            if (!curve)
                return false;
            // Compares the types of the two systems, not the systems: a curve of system 7 that is
            // listed in system 5 stays if both have the same type. If its own system isn't found,
            // the return value of Warn is the answer.
            const IMepSystem* const own = Converter::ToMepSystem(system.GetDocument()->GetElement(curve->GetMepSystemId()));
            return own ? own->GetTypeId() != system.GetTypeId() : Warn(L"pTempSystem为空");
        }

        // One row of the table that DocUpdateAddImplementationUid searches: a test for the kind,
        // and the function that gives its mark. Plain function pointers suffice, as neither keeps
        // any state.
        struct Kind
        {
            bool (*IsKindOf)(const IElement* element);
            const UniIdentity& (*GetMark)();
        };

        // Makes one row per interface, in the order of the list. The lambda captures nothing and
        // so converts to a function pointer. A new kind needs an interface that
        // ToMepGenericElement accepts and that has a static GetImplementationUid.
        template <class... Interfaces>
        std::vector<Kind> MakeKinds()
        {
            return {
                {[](const IElement* element) { return Converter::ToMepGenericElement<Interfaces>(element) != nullptr; }, &Interfaces::GetImplementationUid}...};
        }
    } // namespace

    void DocUpgradeAddDisciplineAttributeForSystemType(IDocument& document)
    {
        // The same type is used through two interfaces: the classification is read from the system
        // type, the discipline is written to the element.
        for (const UniIdentity& category : SystemCategories)
            for (IType* const element : TavoDocumentUtils::GetTypesByCategory(&document, category))
                if (const IMepSystemType* const type = Converter::ToMepSystemType(element))
                    SetDiscipline(*element, type->GetSystemClassification());
    }

    void DocUpgradeWireAndConduitSystemCode(IDocument& document)
    {
        // The whole name must match: a type named 照明 gets ZM, one named 照明2 isn't found and keeps
        // the code it has.
        const std::map<std::wstring, std::wstring> codes{{L"插座", L"CZ"}, {L"防雷接地", L"FLJD"}, {L"供配电系统", L"GP"}, {L"火灾自动报警系统", L"HZ"},
                                                         {L"弱电", L"RD"}, {L"消防配电", L"XF"},   {L"应急照明", L"YJZM"}, {L"照明", L"ZM"}};
        for (IType* const element : TavoDocumentUtils::GetTypesByCategory(&document, Categories::BICU_WIRE_AND_CONDUIT_SYSTEM))
        {
            IMepSystemType* const type = Converter::ToMepSystemType(element);
            const auto code = codes.find(element->GetBasicInformation()->GetName());
            // Tested before the code, so that a type that doesn't convert is reported even if its
            // name isn't in the table.
            if (!type)
                Warn(L"pWireAndConduitSystemType为空");
            else if (code != codes.end())
                type->SetSystemCode(code->second);
        }
    }

    void DocUpgradeSystemMembers(IDocument& document)
    {
        for (IMepSystem* const system : GetSystems(document))
        {
            // Gathered first and erased afterwards, because erasing within the loop could change
            // the ids while they are being walked. Just the entry in this system goes; the curve
            // and its own system stay as they are.
            std::vector<ElementId> strangers;
            for (const ElementId& id : system->GetElementIds())
                if (IsStranger(*system, id))
                    strangers.push_back(id);
            for (const ElementId& id : strangers)
                system->GetElementIdsFW().erase(id);
        }
    }

    void DocUpgradeSystemCopying(IDocument& document)
    {
        // Ownership passes with the pointer, so each system needs a component of its own.
        for (IMepSystem* const system : GetSystems(document))
            system->GetElement()->SetElementCopyStrategyComponent(std::make_unique<MepSystemCopyStrategyComponent>());
    }

    void DocUpdateAddImplementationUid(IDocument& document)
    {
        // Built on the first call and then reused. The order counts: the search stops at the first
        // row that fits, so an element that converts to two of these interfaces gets the mark of
        // the earlier one.
        static const std::vector<Kind> s_Kinds =
            MakeKinds<IPipe, IDuct, ICableTray, IWire, IConduit, IPipeFitting, IDuctFitting, ICableTrayFitting, IConduitFitting, IMepDevice, IModelSpace,
                      ISpace, ICoilPipe, IPipeInsulation, IDuctInsulation, IMepFittingInsulation, IMepAnnotationText>();
        for (IElement* const element : document.GetAllElements())
        {
            const auto kind = std::ranges::find_if(s_Kinds, [&](const Kind& candidate) { return candidate.IsKindOf(element); });
            // Elements that fit no row keep what they have, and those that already carry the right
            // mark aren't written to, so a second run changes nothing.
            if (kind != s_Kinds.end() && element->GetBasicInformation()->GetImplementationUid() != kind->GetMark())
                element->GetBasicInformation()->SetImplementationUid(kind->GetMark());
        }
    }
} // namespace tavo
