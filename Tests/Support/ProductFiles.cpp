// The programs of the tests find the product's files beside themselves, as the host program does.
#include <filesystem>

#include "ZundFoundation/Text.h"

namespace
{
    [[maybe_unused]] const bool s_IsFolderSet = [] {
        zund::FileSystem::SetSdkDirPath(zund::FromUtf8(std::filesystem::canonical("/proc/self/exe").parent_path().string()));
        return true;
    }();
}
