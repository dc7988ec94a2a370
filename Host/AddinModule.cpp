/*
 * Opens a shared library, looks up its two entry points and closes it again; m_pLibrary is set
 * only once both are found, and otherwise m_Error says why.
 */
#include "Host/AddinModule.h"

#include <dlfcn.h>

#include "ZundDatabase/NdbClassSchema.h"

namespace host
{
    AddinModule::AddinModule(const std::string& path)
    {
        void* const library = dlopen(path.c_str(), RTLD_NOW | RTLD_LOCAL);
        if (!library)
        {
            m_Error = dlerror();
            return;
        }
        m_Initialize = reinterpret_cast<Function>(dlsym(library, "InitializeAddin"));
        m_UnInitialize = reinterpret_cast<Function>(dlsym(library, "UnInitializeAddin"));
        if (!m_Initialize || !m_UnInitialize)
        {
            m_Error = path + " is no add-in module: it lacks InitializeAddin or UnInitializeAddin";
            dlclose(library);
            return;
        }
        m_pLibrary = library;
    }

    void AddinModule::Unload()
    {
        // Makes a second call harmless, such as the destructor's after an explicit Unload, and
        // covers a library that never loaded.
        if (!m_pLibrary)
            return;
        zund::NdbClassSchemaLibraryOfCode::GetInstance()->RetireModule(L"TavoModel");
        dlclose(m_pLibrary);
        m_pLibrary = nullptr;
    }
} // namespace host
