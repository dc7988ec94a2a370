/*
 * Checks that elements keep components of old classes through everything that usually happens to
 * them. Stored data is built by hand for each class, loaded and attached to a pipe of its own. The
 * pipes are then copied, moved and undone, and the document is saved and opened. At the end both
 * the originals and the copies, in both documents, must still save the same component data.
 */
#include <gtest/gtest.h>

#include "Support/PipeDocument.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundEdit/MoveUtils.h"
#include "ZundModel/Copying.h"

using namespace zund;

namespace
{
    using Fields = NdbObjectMemoryModelGroupNode;

    // Describes the stored form of one class: its uid and which of the two extra properties it
    // has.
    struct DeprecatedComponent
    {
        const wchar_t* Uid;
        bool HasOwner = false;
        bool HasBase = false;

        // Used both to load a component and as the expected value afterwards, so the two can't
        // drift apart.
        NdbValue MakeStored(const ElementId& ownerId) const
        {
            const auto stored = std::make_shared<Fields>();
            stored->Class = ClassId(Uid);
            if (HasOwner)
                stored->SetProperty(L"OwnerElement", ownerId.GetValue());
            if (HasBase)
                stored->SetProperty(L"BaseSnapComponent",
                                    NdbObjectUtils::Save(dynamic_cast<const NdbObject&>(*IElementSnapComponent::CreateSimpleElementSnapComponent())));
            return NdbValue::Object(stored);
        }
    };

    constexpr DeprecatedComponent s_Components[] = {
        {L"CA2E2720 - B853 - 477C - 8319 - 45220612C332"}, {L"787B2AF4 - C4BE - 4E45 - B9F8 - 83507A73EF4B"},
        {L"07393F9F - 40F5 - 4499 - 8A86 - 534662AFF83F"}, {L"5188A66B - 6A3A - 4248 - 80CE - 763E167B3AF1", true},
        {L"A967E3D1 - 2D36 - 4946 - A3D6 - E4701DFF8A46"}, {L"F3FA4DE6 - 9008 - 48C9 - B4A2 - 656EA569EB19", true},
        {L"230A7C8D - 2EEA - 4ED3 - BAEF - 95D86D2D1296"}, {L"DF7C8114 - 5359 - 4035 - A449 - A62C52B16EAC", true, true},
        {L"C3A0B2B1 - 6040 - 4642 - 96FF - 63374383A392"}, {L"0000bc28 - d4be - 4a27 - 9434 - 9d40c3e30000", true},
        {L"1E21B8D7 - 3D8C - 4166 - 8034 - 02159D88EBD7"}, {L"03AC168D - 0082 - 4983 - BD7B - 45DFE7C5BF47"},
        {L"C55C6C34 - B224 - 4494 - AAE9 - 64F200035DB2"}, {L"697ECDDF - CE49 - 48C4 - A67D - 6F9F01411933"},
        {L"9FA973A8 - 2D60 - 442D - A9A5 - DA9122C78E82"},
    };

    // Answers any id with the one element it was given.
    struct Resolver : NdbElementResolver
    {
        explicit Resolver(IElement* element) : Element(element) {}
        IElement* GetElement(const ElementId&) override { return Element; }
        IElement* Element;
    };

    // Loads the component and hands it to the slot whose interface it implements. An object that
    // is none of the four kinds asked for is taken as a UI manipulator component, so a new kind
    // needs a branch before the last one.
    void Attach(IElement& element, const DeprecatedComponent& component)
    {
        const Resolver resolver(&element);
        OwnerPtr<NdbObject> object = NdbObjectUtils::Load(component.MakeStored(element.GetElementId()));
        ASSERT_TRUE(object);
        // ObjectCast looks at the raw pointer only; ownership passes on in the OwnerCast of the
        // branch taken.
        if (ObjectCast<IElementSnapComponent>(object.get()))
            element.SetElementSnapComponent(OwnerCast<IElementSnapComponent>(std::move(object)));
        else if (ObjectCast<IElementAlignComponent>(object.get()))
            element.SetElementAlignComponent(OwnerCast<IElementAlignComponent>(std::move(object)));
        else if (ObjectCast<IElementOffsetComponent>(object.get()))
            element.SetElementOffsetComponent(OwnerCast<IElementOffsetComponent>(std::move(object)));
        else if (ObjectCast<IElementTrimComponent>(object.get()))
            element.SetElementTrimComponent(OwnerCast<IElementTrimComponent>(std::move(object)));
        else
            element.SetElementUiManipulatorComponent(OwnerCast<IElementUiManipulatorComponent>(std::move(object)));
    }

    // Saves the element and expects StoredComponents to be an array of exactly this one component.
    // The expected owner is the element asked about, so a copy has to hold its own id and not that
    // of its original.
    bool Holds(const IElement* element, const DeprecatedComponent& component)
    {
        const NdbValue saved = NdbObjectUtils::Save(*element);
        const Fields::Property* const held = (*saved.As<NdbValue::Object>())->FindProperty(L"StoredComponents");
        return held && held->Value && held->Value->IsNear(NdbValue::Array{component.MakeStored(element->GetElementId())});
    }
} // namespace

TEST(DeprecatedComponents, StayAsTheyWere)
{
    sample::PipeDocument document;
    std::vector<ElementId> ids;
    for (const DeprecatedComponent& component : s_Components)
    {
        // Puts the pipes 1000 apart, at y = 0, 1000, 2000 and so on, so that none touches another.
        const double y = 1000.0 * static_cast<double>(ids.size());
        IElement* const pipe = document.AddPipe({0, y, 0}, {3000, y, 0})->GetOwnerElement();
        document.Change([&] { Attach(*pipe, component); });
        ids.push_back(pipe->GetElementId());
    }
    std::map<ElementId, ElementId> copies;
    // Copying and moving are separate steps, so the Undo below takes back the move and leaves the
    // copies.
    document.Change([&] { copies = ICopyOperator::Get()->CopyElements(document, ids, {}, {0, 0, 500}); });
    document.Change([&] {
        for (const ElementId& id : ids)
            EXPECT_TRUE(MoveUtils::MoveElement(document->GetElement(id), {0, 0, 100}, nullptr));
    });
    UndoRedoUtils::Undo(document);
    const ProjectDocument opened(ProjectDocument::SaveAndOpen(document));
    // ids has the order of s_Components, so i names both the pipe and its component. A pipe that
    // wasn't copied makes at() throw.
    for (size_t i = 0; i < ids.size(); ++i)
        for (const ElementId& id : {ids[i], copies.at(ids[i])})
            EXPECT_TRUE(Holds(document->GetElement(id), s_Components[i]) && Holds(opened->GetElement(id), s_Components[i])) << i;
}
