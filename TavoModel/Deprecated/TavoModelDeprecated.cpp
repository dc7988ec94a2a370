// Components that nothing attaches to elements any more. Documents of earlier versions hold them and keep them as they are.
#include "TavoModel/MepElement/ComponentOwner.h"
#include "ZundDatabase/NdbClassSchema.h"
#include "ZundGeometry/Curves.h"
#include "ZundModel/IElement.h"

using namespace zund;

namespace tavo
{
    // Those that keep no owner accept theirs or refuse it.
    template <class Interface, bool IsOwnerAccepted>
    class OwnerlessComponent : public Interface
    {
    public:
        // The answer is fixed by the template argument and the element is not kept. Even after an
        // accepted owner, GetOwnerElement still returns null.
        bool SetOwnerElement(IElement*) override { return IsOwnerAccepted; }
        const IElement* GetOwnerElement() const override { return nullptr; }
        IElement* GetOwnerElement() override { return nullptr; }
    };

    // Refuses an owner and offers no manipulators. It also gives the template instance a name
    // without a comma, which can be passed through the macro below as a single argument.
    class TavoUiManipulatorComponentDeprecated : public OwnerlessComponent<IElementUiManipulatorComponent, false>
    {
    public:
        std::vector<OwnerPtr<IObject>> GetUiManipulators() const override { return {}; }
    };

    // Accepts an owner without keeping it, and offers nothing to snap to.
    class SnapComponentDeprecated : public OwnerlessComponent<IElementSnapComponent, true>
    {
    public:
        std::vector<OwnerPtr<IGeometry>> GetRemoteSnappableGeometry() const override { return {}; }
        void LastHostOperation() override {}
    };

// One without fields.
#define TAVO_DEPRECATED_COMPONENT(Class, Base, Uid)                                                                                                            \
    class Class final : public NdbObjectSchematic, public Base                                                                                                 \
    {                                                                                                                                                          \
        ZUND_PERSISTED(tavo::Class, zund::NdbObjectSchematic, Uid, Base)                                                                                       \
    };                                                                                                                                                         \
    ZUND_REGISTER_CLASS(Class)

    // Each use defines and registers a class of its own that has no properties and takes all its
    // behaviour from the base. Its name and Uid must stay as they are, because stored documents
    // hold objects of these classes.
    TAVO_DEPRECATED_COMPONENT(CoilPipeUiManipulatorComponent, TavoUiManipulatorComponentDeprecated, "CA2E2720 - B853 - 477C - 8319 - 45220612C332")
    TAVO_DEPRECATED_COMPONENT(IndependentTagElementSnapComponent, SnapComponentDeprecated, "787B2AF4 - C4BE - 4E45 - B9F8 - 83507A73EF4B")
    TAVO_DEPRECATED_COMPONENT(IndependentTagUiManipulatorComponent, TavoUiManipulatorComponentDeprecated, "07393F9F - 40F5 - 4499 - 8A86 - 534662AFF83F")

    class MepCurveAlignComponent final : public NdbObjectSchematic, public IElementAlignComponent
    {
        // Unlike the components built on OwnerlessComponent, this one keeps its owner, in a
        // persisted property.
        ZUND_PERSISTED(tavo::MepCurveAlignComponent, zund::NdbObjectSchematic, "5188A66B - 6A3A - 4248 - 80CE - 763E167B3AF1", IElementAlignComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)
        bool HostQuery1() override { return false; }
        // Both queries answer false whatever the owner is, so the component stays passive even
        // while it has one.
        bool HostQuery2() override { return false; }
    };
    ZUND_REGISTER_CLASS(MepCurveAlignComponent)

    class MepCurveOffsetComponent final : public NdbObjectSchematic, public OwnerlessComponent<IElementOffsetComponent, true>
    {
        // The macro gets the plain interface rather than the direct base: the preprocessor would
        // split OwnerlessComponent<IElementOffsetComponent, true> at its comma into two arguments.
        ZUND_PERSISTED(tavo::MepCurveOffsetComponent, zund::NdbObjectSchematic, "A967E3D1 - 2D36 - 4946 - A3D6 - E4701DFF8A46", IElementOffsetComponent)

    public:
        // All queries of this component give a neutral answer: false, an empty list or no curve.
        // Callers have to cope with a null base curve.
        bool QueryFirst() const override { return false; }
        bool QuerySecond() const override { return false; }
        std::vector<OwnerPtr<ICurve3d>> GetListThird() const override { return {}; }
        OwnerPtr<ICurve3d> GetOffsetBaseCurve() const override { return {}; }
        // The curve is ignored and false reports that, in keeping with GetOffsetBaseCurve, which
        // stays empty.
        bool SetOffsetBaseCurve(int, const ICurve3d*) override { return false; }
        std::vector<OwnerPtr<ICurve3d>> GetListSixth() const override { return {}; }
        bool QuerySeventh() const override { return false; }
    };
    ZUND_REGISTER_CLASS(MepCurveOffsetComponent)

    class MepCurveTrimComponent final : public NdbObjectSchematic, public IElementTrimComponent
    {
        // Keeps its owner in a property, as the align component does, yet trims nothing.
        ZUND_PERSISTED(tavo::MepCurveTrimComponent, zund::NdbObjectSchematic, "F3FA4DE6 - 9008 - 48C9 - B4A2 - 656EA569EB19", IElementTrimComponent)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        TAVO_COMPONENT_OWNER(OwnerElement)
        bool HostQuery1() const override { return false; }
        // An empty pointer stands for no resulting curve, so a caller must test it before use.
        OwnerPtr<ICurve3d> HostOperation2() override { return {}; }
        // The curve is taken by value, so the caller has given it up: it is destroyed with the
        // parameter although the answer is false.
        bool HostOperation3(OwnerPtr<ICurve3d>) override { return false; }
    };
    ZUND_REGISTER_CLASS(MepCurveTrimComponent)

    TAVO_DEPRECATED_COMPONENT(MepCurveUiManipulatorComponent, TavoUiManipulatorComponentDeprecated, "230A7C8D - 2EEA - 4ED3 - BAEF - 95D86D2D1296")

    class MepElementSnapComponent final : public NdbObjectSchematic, public SnapComponentDeprecated
    {
        // Replaces the ownerless behaviour of its base with a stored owner. The snap component
        // inside is owned and persisted with this one, but it is not asked for geometry: the
        // inherited GetRemoteSnappableGeometry still returns an empty list.
        ZUND_PERSISTED(tavo::MepElementSnapComponent, zund::NdbObjectSchematic, "DF7C8114 - 5359 - 4035 - A449 - A62C52B16EAC", SnapComponentDeprecated)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr)
        ZUND_PROPERTY(zund::OwnerPtr<zund::IElementSnapComponent>, BaseSnapComponent)
        TAVO_COMPONENT_OWNER(OwnerElement)
    };
    // Registration comes after the class because it needs the complete type. A new class added
    // here needs its own line, unless the macro above defines it.
    ZUND_REGISTER_CLASS(MepElementSnapComponent)

    TAVO_DEPRECATED_COMPONENT(MepElementUiManipulatorComponent, TavoUiManipulatorComponentDeprecated, "C3A0B2B1 - 6040 - 4642 - 96FF - 63374383A392")

    class ModelSpaceUiManipulatorComponent final : public NdbObjectSchematic, public TavoUiManipulatorComponentDeprecated
    {
        // There is a property for the owner but no TAVO_COMPONENT_OWNER, so the methods of the
        // base still apply: SetOwnerElement refuses, and GetOwnerElement returns null even where a
        // loaded document filled the property. Removing the property would lose that stored value
        // on the next save.
        ZUND_PERSISTED(tavo::ModelSpaceUiManipulatorComponent, zund::NdbObjectSchematic, "0000bc28 - d4be - 4a27 - 9434 - 9d40c3e30000",
                       TavoUiManipulatorComponentDeprecated)
        ZUND_PROPERTY(zund::IElement*, OwnerElement, nullptr) // stored again as it was loaded, nothing else
    };
    ZUND_REGISTER_CLASS(ModelSpaceUiManipulatorComponent)

    TAVO_DEPRECATED_COMPONENT(MultiIndependentTagElementSnapComponent, SnapComponentDeprecated, "1E21B8D7 - 3D8C - 4166 - 8034 - 02159D88EBD7")
    TAVO_DEPRECATED_COMPONENT(MultiIndependentTagUiManipulatorComponent, TavoUiManipulatorComponentDeprecated, "03AC168D - 0082 - 4983 - BD7B - 45DFE7C5BF47")
    TAVO_DEPRECATED_COMPONENT(SpaceSeparatorUiManipulatorComponent, TavoUiManipulatorComponentDeprecated, "C55C6C34 - B224 - 4494 - AAE9 - 64F200035DB2")
    TAVO_DEPRECATED_COMPONENT(SpaceUiManipulatorComponent, TavoUiManipulatorComponentDeprecated, "697ECDDF - CE49 - 48C4 - A67D - 6F9F01411933")
    TAVO_DEPRECATED_COMPONENT(WireUiManipulatorComponent, TavoUiManipulatorComponentDeprecated, "9FA973A8 - 2D60 - 442D - A9A5 - DA9122C78E82")

#undef TAVO_DEPRECATED_COMPONENT
} // namespace tavo
