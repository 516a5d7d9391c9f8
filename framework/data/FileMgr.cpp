#include "framework/data/FileMgr.h"

#include <filesystem>
#include <vector>

#include "engine/assets/Pack.h"
#include "engine/platform/Files.h"
#include "framework/core/Log.h"

namespace game {
using engine::Files, engine::Pack;
namespace fs = std::filesystem;

std::string FilePath::persistentDataPath() { return Files::dataFolder() + "/"; }
std::string FilePath::persistentDataPath4Res() { return GetPersistentPath("Res/"); }

std::string FilePath::GetPersistentPath(std::string_view folder)
{
    std::string path = persistentDataPath() + std::string(folder);
    std::error_code error;
    fs::create_directories(path, error);
    return path;
}

std::string FilePath::Inside(std::string_view folder, std::string_view name)
{
    std::error_code error;
    const fs::path root = fs::canonical(folder, error);
    const fs::path path = fs::weakly_canonical(root / name, error);
    const bool isInside = !error && !name.empty() && path == root / name && !fs::path(name).has_root_path();
    return isInside ? path.string() : std::string();
}

static std::vector<std::string>& SearchPaths()
{
    static auto& folders = *new std::vector<std::string>;
    return folders;
}

void FileMgr::AddSearchPath(std::string folder) { SearchPaths().push_back(std::move(folder)); }

std::string FileMgr::FindFilePathInExteral(std::string_view name)
{
    if (const std::string path = FilePath::Inside(FilePath::persistentDataPath4Res(), name); Files::Has(path))
        return path;
    for (const std::string& folder : SearchPaths())
        if (const std::string path = FilePath::Inside(folder, name); Files::Has(path))
            return path;
    return {};
}

bool FileMgr::FileExists(std::string_view name) { return !FindFilePathInExteral(name).empty() || Pack::Has(name); }

std::optional<std::string> FileMgr::ReadSync(std::string_view name)
{
    const std::string replacement = FindFilePathInExteral(name);
    return replacement.empty() ? ReadPacked(name) : Files::Read(replacement);
}

std::optional<std::string> FileMgr::ReadPacked(std::string_view name)
{
    std::optional<std::string> bytes = Pack::Read(name);
    if (!bytes)
        Log::e("Can't Find File {0}", name);
    return bytes;
}
} // namespace game
