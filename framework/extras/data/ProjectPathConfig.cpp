/*
 * Reads the path settings from the pack on first use, keeps them in a static optional and builds
 * the paths of bundles from them. The bundle functions go through S(), so the first call of one
 * may read the file.
 */
#include "framework/extras/data/ProjectPathConfig.h"

#include <optional>

#include "engine/assets/Pack.h"
#include "engine/base/Json.h"
#include "framework/core/Log.h"
#include "framework/data/FileMgr.h"

namespace game {
static std::optional<ProjectPathConfig> s_paths;

// Starts with the defaults of the fields. If neither file exists, they are returned as they are,
// after an error line.
static ProjectPathConfig ReadPaths()
{
    ProjectPathConfig paths;
    auto text = engine::Pack::Read("config/ProjectConfig.json");
    if (!text) {
        Log::w("Not Find Project Config File, Try Load Default Config.");
        text = engine::Pack::Read("config/DefaultProjectConfig.json");
    }
    if (text)
        engine::ReadJson(*text, paths);
    else
        Log::e("Not Find Default Project Config File!");
    return paths;
}

const ProjectPathConfig& ProjectPathConfig::S()
{
    if (!s_paths)
        s_paths = ReadPaths();
    return *s_paths;
}

// Ends the object that S() returned, so references to it must not be kept across this call.
void ProjectPathConfig::Reset() { s_paths.reset(); }

std::string_view ProjectPathConfig::ResourcesPath2Path(std::string_view path)
{
    constexpr std::string_view FOLDER = "Resources/";
    // "Resources/UI/UIRoot" becomes "UI/UIRoot". The result points into the argument and lives no
    // longer than its text.
    return path.substr(path.starts_with(FOLDER) ? FOLDER.size() : 0);
}

std::string ProjectPathConfig::AssetBundleName2Url(std::string_view name)
{
    const std::string packed = S().m_ABRelativePath + std::string(name),
                      fetched = FileMgr::FindFilePathInExteral(packed);
    return fetched.empty() ? packed : fetched;
}

std::string ProjectPathConfig::AssetBundleName2ExterUrl(std::string_view name)
{
    return FilePath::Inside(FilePath::persistentDataPath4Res(), S().m_ABRelativePath + std::string(name));
}

// With the folder "Assets/", "Assets/ui" becomes "ui". A path that doesn't start with the folder
// comes back whole.
std::string ProjectPathConfig::AssetBundleUrl2Name(std::string_view url)
{
    const std::string& folder = S().m_ABRelativePath;
    return std::string(url.substr(url.starts_with(folder) ? folder.size() : 0));
}
} // namespace game
