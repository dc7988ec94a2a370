/*
 * Collects warnings, assertions and debug switches in lists that last as long as the process. Warn
 * shortens the name of its caller and hands the report to DebugMessageMgr; assertions go to the
 * list of AssertHelper, and one mutex guards the additions to both. Debug switches enter their
 * list when constructed and leave it when destroyed. Two global functions write text to stderr and
 * count milliseconds.
 */
#include "ZundFoundation/Debug.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>
#include <mutex>
#include <string_view>

#include "ZundFoundation/Text.h"

namespace zund
{
    namespace
    {
        // Recording doesn't look at this flag; callers that honor it must ask IsAssertEnabled.
        bool s_IsAssertEnabled = true;
        std::mutex s_Mutex; // several threads report while a document is opened

        std::vector<DebugMode*>& DebugModes()
        {
            // Never deleted, so switches with static lifetime can enter before and leave after any
            // other static of this source.
            static auto& modes = *new std::vector<DebugMode*>;
            return modes;
        }

        // "tavo::Pipe::SetDiameter" from the compiler's "bool tavo::Pipe::SetDiameter(double)".
        std::string PlainFunctionName(const std::string& signature)
        {
            // Stepped over as a whole, since its parenthesis would end the name and its space
            // would restart it.
            constexpr std::string_view Unnamed = "(anonymous namespace)";
            size_t begin = 0;
            size_t end = 0;
            // Inside template brackets nothing counts, so their spaces and parentheses are
            // ignored. In the example above, the space moves begin to 5, the parenthesis stops end
            // at 28, and 23 characters remain.
            for (int depth = 0; end < signature.size(); ++end)
            {
                const char c = signature[end];
                if (c == '<')
                    ++depth;
                else if (c == '>')
                    --depth;
                else if (depth > 0)
                    continue;
                else if (signature.compare(end, 8, "operator") == 0)
                {
                    // Searching 9 characters on skips the first parenthesis of operator() itself
                    // and finds the one that opens the parameters.
                    end = signature.find('(', end + 9);
                    break;
                }
                else if (signature.compare(end, Unnamed.size(), Unnamed) == 0)
                    end += Unnamed.size() - 1;
                else if (c == '(')
                    break;
                else if (c == ' ')
                    begin = end + 1;
            }
            return signature.substr(begin, end - begin);
        }
    } // namespace

    DebugMessageMgr* DebugMessageMgr::GetDebugMessageMgr()
    {
        static auto* const manager = new DebugMessageMgr;
        return manager;
    }

    void DebugMessageMgr::ShowDebugWarn(const char* file, int line, const char* function, const std::wstring& message, const char*, const char*)
    {
        const std::lock_guard lock(s_Mutex);
        // A std::string can't be built from null, hence the empty texts. The last two arguments
        // are not kept.
        m_Warns.push_back({file ? file : "", line, function ? function : "", message});
    }

    Refusal Warn(const std::wstring& message, std::source_location where)
    {
        // The default argument is evaluated where Warn is called, so this is the caller's place.
        DebugMessageMgr::GetDebugMessageMgr()->ShowDebugWarn(where.file_name(), static_cast<int>(where.line()),
                                                             PlainFunctionName(where.function_name()).c_str(), message, "", "");
        return {};
    }

    bool IsAssertEnabled()
    {
        return s_IsAssertEnabled;
    }

    void DumpAssertToLog(const std::wstring& message, const char* file, int line, const char* function)
    {
        const std::lock_guard lock(s_Mutex);
        // Here file and function must not be null.
        AssertHelper::GetInstance()->m_Asserts.push_back({message, file, line, function});
    }

    AssertHelper* AssertHelper::GetInstance()
    {
        static auto* const helper = new AssertHelper;
        return helper;
    }

    void AssertHelper::SetAssertEnabled(bool enabled)
    {
        s_IsAssertEnabled = enabled;
    }

    void AssertHelper::Assert(const std::wstring& message, const char* file, int line)
    {
        const std::lock_guard lock(s_Mutex);
        m_Asserts.push_back({message, file, line, ""});
    }

    std::string GetRuntimeTypeName(const std::type_info& type)
    {
        int status = 0;
        // The buffer comes from malloc and must be freed here. On failure the raw type name is
        // used, and freeing null does nothing.
        char* const name = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
        const std::string text = std::string("class ") + (status == 0 && name ? name : type.name());
        std::free(name);
        return text;
    }

    DebugMode::DebugMode(const std::wstring& name, const std::wstring&, DebugModeGroup::EnDebugModeGroupType group, const std::wstring&, const std::wstring&,
                         const std::wstring& description)
        : m_Name(name), m_Description(description), m_Group(group)
    {
        // The list holds the address of the object, which is why switches can't be copied.
        DebugModes().push_back(this);
    }

    DebugMode::~DebugMode()
    {
        std::erase(DebugModes(), this);
    }

    DebugMode* DebugMode::Find(const std::wstring& name)
    {
        // Of several switches with one name, the earliest constructed is found.
        const auto found = std::ranges::find(DebugModes(), name, &DebugMode::GetName);
        return found == DebugModes().end() ? nullptr : *found;
    }

    std::vector<DebugMode*> DebugMode::GetAll()
    {
        // A copy, so switches may come and go while the caller walks through it.
        return DebugModes();
    }
} // namespace zund

void OutputDebugStringW(const wchar_t* text)
{
    std::fputs(zund::ToUtf8(text ? text : L"").c_str(), stderr);
}

uint32_t GetTickCount()
{
    using namespace std::chrono;
    // Wraps after 2^32 milliseconds, about 49.7 days. Unsigned subtraction still gives the right
    // difference: from 4294967290 to 4 is 10.
    return static_cast<uint32_t>(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count());
}
