/*
 * Exercises the object model with a class that has two interfaces: weak references that become
 * null when their target dies, and casts that find one interface from the other. The lookup goes
 * through QueryObject, which compares class type names and walks the listed bases.
 */
#include "ZundFoundation/Object.h"

#include <gtest/gtest.h>

namespace test
{
    using namespace zund;

    struct IHandler : IObject
    {
        ZUND_OBJECT(test::IHandler, IObject)
    };
    struct IListener : IObject
    {
        ZUND_OBJECT(test::IListener, IObject)
    };
    // Both interfaces derive from IObject separately, so a Both holds two IObject parts. Calls to
    // IObject's methods must name the side they mean, as the static_casts below do.
    struct Both : IHandler, IListener
    {
        ZUND_CLASS_TYPE(test::Both)
        void* QueryObject(const char* classType) const override { return QueryObjectAndBases<Both, IHandler, IListener>(this, classType); }
        int Value = 5;
    };
} // namespace

using namespace test;

TEST(Object, AWeakReferenceEndsWithItsTarget)
{
    auto target = std::make_unique<Both>();
    WeakReference<IListener> listener(target.get());
    const WeakReference<const IListener> second = listener.Get();
    EXPECT_EQ(listener.Get(), static_cast<IListener*>(target.get()));
    // Assigning the target it already has must not drop the reference.
    listener = listener.Get(); // the same again

    Both other = *target; // has no share in the references to its original
    EXPECT_NE(static_cast<IListener&>(other).GetOrCreateProxy(), static_cast<IListener&>(*target).GetOrCreateProxy());

    target.reset();
    EXPECT_EQ(listener.Get(), nullptr);
    EXPECT_EQ(second.Get(), nullptr);
    // A reference whose target has died can be pointed at a new one.
    listener = &other;
    EXPECT_EQ(listener.Get(), &other);
    listener.Reset();
    EXPECT_EQ(listener.Get(), nullptr);
}

TEST(Object, InterfacesAreFoundAcrossBases)
{
    OwnerPtr<IHandler> handler = std::make_unique<Both>();
    IListener* const listener = ObjectCast<IListener>(handler.get());
    ASSERT_TRUE(listener);
    // The listener part is a different base from the handler that owns the object; the cast must
    // still reach the whole object.
    EXPECT_EQ(ObjectCast<Both>(listener)->Value, 5);
    EXPECT_EQ(handler->QueryObject(std::string("test::Both").c_str()), nullptr); // not interned
    EXPECT_EQ(handler->QueryObject(nullptr), nullptr);
    EXPECT_EQ(ObjectCast<IListener>(static_cast<IHandler*>(nullptr)), nullptr);
    EXPECT_TRUE(OwnerCast<IListener>(std::move(handler)));
    // A plain IHandler has no listener side, so the cast yields nothing.
    EXPECT_FALSE(OwnerCast<IListener>(OwnerPtr<IHandler>(new IHandler)));
}
