// An add-in module as its host sees it: a shared library with two exported functions.
#pragma once

#include <string>

namespace host
{
    class AddinModule
    {
    public:
        explicit AddinModule(const std::string& path);
        ~AddinModule() { Unload(); }
        AddinModule(const AddinModule&) = delete;
        AddinModule& operator=(const AddinModule&) = delete;

        bool IsLoaded() const { return m_pLibrary != nullptr; }
        const std::string& GetError() const { return m_Error; } // why it could not be loaded
        void Initialize() { m_Initialize(); }                   // InitializeAddin: from now on the module hears of documents
        void UnInitialize() { m_UnInitialize(); }
        void Unload(); // its documents are closed and it is uninitialised

    private:
        using Function = void (*)();
        void* m_pLibrary = nullptr;
        Function m_Initialize = nullptr;
        Function m_UnInitialize = nullptr;
        std::string m_Error;
    };
} // namespace host
