#pragma once
#include <string>
#include <string_view>

#include "engine/base/Fields.h"

namespace game {
// Paths for projects with several packs, from config/ProjectConfig.json or, if that is missing,
// config/DefaultProjectConfig.json. This game has a single pack and fixed folders.
struct ProjectPathConfig {
    std::string m_AppConfigPath = "Resources/Config/AppConfig";
    std::string m_UIRootPath = "Resources/UI/UIRoot";
    std::string m_ABRelativePath = "Assets/"; // packs
    std::string m_ExportABConfigFile = "asset_bindle_config.bin";
    std::string m_TableFolder = "config/";
    RECORD(ProjectPathConfig, m_AppConfigPath, m_UIRootPath, m_ABRelativePath, m_ExportABConfigFile, m_TableFolder)

    static const ProjectPathConfig& S();                               // read on first use
    static void Reset();                                               // reads them again on the next use
    static std::string_view ResourcesPath2Path(std::string_view path); // without "Resources/"

    // The file of a pack: the fetched one, or the one shipped with the program if there is none.
    static std::string AssetBundleName2Url(std::string_view name);
    static std::string AssetBundleName2ExterUrl(std::string_view name); // where a fetched one is stored, or would be
    static std::string AssetBundleUrl2Name(std::string_view url);
};
} // namespace game
