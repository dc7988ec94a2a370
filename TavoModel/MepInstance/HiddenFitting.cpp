/*
 * Places a transient instance of a given type in the document and copies out the graphics it
 * shows. Creation needs at least one level, tries the type as a fitting and then as a device, and
 * generates the graphics once before it returns the id. Copying can be called again after sizes
 * have changed, because it regenerates the symbol before it reads it. The instance stays in the
 * document when these methods return.
 */
#include "TavoModel/MepInstance/HiddenFitting.h"

#include "RukView/ILevel.h"
#include "TavoModelInterface/CreationInputs.h"
#include "TavoModelInterface/IMepDevice.h"
#include "TavoModelInterface/IMepFitting.h"
#include "TavoModelInterface/TavoAndZundElementConverter.h"
#include "ZundModel/Family.h"

using namespace zund;

namespace tavo
{
    ElementId HiddenFitting::Create(IDocument* document, const ElementId& typeId)
    {
        const IElement* const pType = document->GetElement(typeId);
        if (!pType)
            return Warn(L"pType为空");
        const std::vector<ruk::ILevel*> levels = ruk::LevelUtils::GetLevels(document);
        if (levels.empty())
            return Warn(L"levels为空");
        MepInstanceInput input;
        input.Document = document;
        input.InstanceTypeId = typeId;
        // An instance needs a plane to stand on; any level will do for one that is not shown, so
        // the first is taken.
        input.AssociatedPlaneId = levels.front()->GetElementId();
        input.CreationOption = TransientElement;
        input.CreationFlag = false;
        input.StatusFlag = false;
        input.CategoryUid = pType->GetBasicInformation()->GetCategoryUid();
        IMepInstance* instance = IMepFitting::Create(input);
        // The device is tried just when no fitting came out and the type is a device type.
        if (!instance && TavoAndZundElementConverter::ToMepDeviceType(pType))
            instance = IMepDevice::Create(input);
        if (!instance)
            return Warn(L"pMepFitting为空");
        // Called for the regeneration it triggers; the copied group itself is dropped.
        CopyGraphics(*instance); // its connectors come with them
        return instance->GetElementId();
    }

    OwnerPtr<IGraphicsNodeGroup> HiddenFitting::CopyGraphics(IMepInstance& fitting)
    {
        const auto* const instance = ObjectCast<IInstance>(std::as_const(fitting).GetOwnerElement());
        IRegenerator* const pRegenerator = instance ? instance->GetDocument()->GetRegenerator() : nullptr;
        if (!pRegenerator)
            return Warn(L"pRegenerator为空");
        const IGraphicsElementShapeComponent& symbol = *instance->GetSymbolGRepComponent();
        // Must come before the shape is fetched, or the copy could show the sizes from before the
        // last parameter change.
        pRegenerator->RegenerateRegenData(symbol.GetGraphicsShapeRdId());
        const IGraphicsElementShape* const pGraphicsElementShape = symbol.GetGraphicsElementShape();
        if (!pGraphicsElementShape)
            return Warn(L"pGraphicsElementShape为空");
        OwnerPtr<IGraphicsNodeGroup> group = IGraphicsNodeGroup::Create();
        for (int i = 0; i < pGraphicsElementShape->GetChildrenCount(); ++i)
            if (const IGraphicsNode* const child = pGraphicsElementShape->GetChild(i))
                group->AddChild(child->Clone());
        // The children are cloned in family coordinates, so the group as a whole is brought to
        // where the instance stands. The clones belong to the group, and the instance's own
        // graphics stay untouched.
        group->Transform(instance->ComputeFamilyToWorldMatrix());
        return group;
    }
} // namespace tavo
