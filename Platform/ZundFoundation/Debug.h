// Reports for developers: debug warnings, assertions, debug switches.
#pragma once

#include <cstdint>
#include <source_location>
#include <string>
#include <typeinfo>
#include <vector>

namespace zund
{
    struct DebugWarn
    {
        std::string File;
        int Line = 0;
        std::string Function;
        std::wstring Message;
    };

    class DebugMessageMgr
    {
    public:
        static DebugMessageMgr* GetDebugMessageMgr();

        void ShowDebugWarn(const char* file, int line, const char* function, const std::wstring& message, const char* author, const char* date);
        const std::vector<DebugWarn>& GetDebugWarns() const { return m_Warns; }
        void ClearDebugWarns() { m_Warns.clear(); }

    private:
        std::vector<DebugWarn> m_Warns;
    };

    // What a refused operation returns: the empty value of any result type.
    struct Refusal
    {
        template <class R>
        operator R() const
        {
            return R{};
        }
    };

    // Reports a refusal: `return Warn(L"pDoc为空");`, or `return void(Warn(...));` where there is no result.
    Refusal Warn(const std::wstring& message, std::source_location where = std::source_location::current());

    struct AssertRecord
    {
        std::wstring Message;
        std::string File;
        int Line = 0;
        std::string Function;
    };

    bool IsAssertEnabled();
    void DumpAssertToLog(const std::wstring& message, const char* file, int line, const char* function);

    class AssertHelper
    {
    public:
        static AssertHelper* GetInstance();
        static void SetAssertEnabled(bool enabled);
        void Assert(const std::wstring& message, const char* file, int line);
        const std::vector<AssertRecord>& GetAsserts() const { return m_Asserts; }

    private:
        friend void DumpAssertToLog(const std::wstring&, const char*, int, const char*);
        std::vector<AssertRecord> m_Asserts;
    };

    std::string GetRuntimeTypeName(const std::type_info& type);
    // "class tavo::CoordinateAxes" for that class, whatever the compiler.
    template <class T>
    std::string GetRuntimeTypeName()
    {
        return GetRuntimeTypeName(typeid(T));
    }

    class DebugModeGroup
    {
    public:
        enum EnDebugModeGroupType
        {
            Timer = 1,
            Module = 24
        };
    };

    // A named switch that the host turns on; read at every use.
    class DebugMode
    {
    public:
        DebugMode(const std::wstring& name, const std::wstring& caption, DebugModeGroup::EnDebugModeGroupType group, const std::wstring& author,
                  const std::wstring& date, const std::wstring& description);
        ~DebugMode();
        DebugMode(const DebugMode&) = delete;
        DebugMode& operator=(const DebugMode&) = delete;

        static DebugMode* Find(const std::wstring& name);
        static std::vector<DebugMode*> GetAll(); // in order of construction

        const std::wstring& GetName() const { return m_Name; }
        const std::wstring& GetDescription() const { return m_Description; }
        DebugModeGroup::EnDebugModeGroupType GetGroup() const { return m_Group; }

        bool IsOn = false;

    private:
        std::wstring m_Name;
        std::wstring m_Description;
        DebugModeGroup::EnDebugModeGroupType m_Group;
    };
}

void OutputDebugStringW(const wchar_t* text);
uint32_t GetTickCount(); // milliseconds; only differences count
