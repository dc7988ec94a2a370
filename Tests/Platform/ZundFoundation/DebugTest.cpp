/*
 * Raises warnings from a constructor, a static method, an operator, a lambda and a class template,
 * then reads them back from the message manager and compares the function name recorded with each.
 * The result of Warn also has to serve as an empty or false value of the calling function's return
 * type.
 */
#include "ZundFoundation/Debug.h"

#include <gtest/gtest.h>

#include <map>
#include <memory>

namespace test
{
    template <class A, class B>
    struct Table
    {
        std::map<A, B> Find(const std::map<A, B>&) const { return zund::Warn(L"table"); }
    };
    struct Pipe
    {
        Pipe() { static_cast<void>(zund::Warn(L"constructor")); }
        static const char* Create(void (*)(int)) { return zund::Warn(L"static"); }
        bool operator()(int) const { return zund::Warn(L"call"); }
        std::unique_ptr<int> Later()
        {
            // The lambda is called at once with 1; its warning is expected under the enclosing
            // method, Later.
            return [](int) -> std::unique_ptr<int> { return zund::Warn(L"lambda"); }(1);
        }
    };
} // namespace test

TEST(Debug, AWarningNamesItsFunction)
{
    test::Pipe pipe;
    EXPECT_EQ(test::Pipe::Create(nullptr), nullptr);
    EXPECT_FALSE(pipe(1));
    EXPECT_EQ(pipe.Later(), nullptr);
    EXPECT_TRUE((test::Table<int, long>().Find({}).empty()));
    std::map<std::wstring, std::string> functions;
    // Keyed by text, so unrelated warnings in the list do no harm.
    for (const zund::DebugWarn& warn : zund::DebugMessageMgr::GetDebugMessageMgr()->GetDebugWarns())
        functions[warn.Message] = warn.Function;
    EXPECT_EQ(functions[L"constructor"], "test::Pipe::Pipe");
    EXPECT_EQ(functions[L"static"], "test::Pipe::Create");
    EXPECT_EQ(functions[L"call"], "test::Pipe::operator()");
    EXPECT_EQ(functions[L"lambda"], "test::Pipe::Later");
    // The template's parameter names are expected, not the int and long used above.
    EXPECT_EQ(functions[L"table"], "test::Table<A, B>::Find");
}
