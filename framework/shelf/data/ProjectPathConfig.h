#pragma once
#include <string>
#include <string_view>

#include "engine/base/Fields.h"

namespace game {
// Where a project keeps its parts, for one with several packs: config/ProjectConfig.json, or else
// config/DefaultProjectConfig.json. This game has one pack, and its folders are as they are.
struct ProjectPathConfig {
    std::string m_AppConfigPath = "Resources/Config/AppConfig";
    std::string m_UIRootPath = "Resources/UI/UIRoot";
    std::string m_ABRelativePath = "Assets/"; // packs
    std::string m_ExportABConfigFile = "asset_bindle_config.bin";
    std::string m_TableFolder = "config/";
    RECORD(ProjectPathConfig, m_AppConfigPath, m_UIRootPath, m_ABRelativePath, m_ExportABConfigFile, m_TableFolder)

    static const ProjectPathConfig& S();                               // read at the first use
    static void Reset();                                               // and anew at the next one
    static std::string_view ResourcesPath2Path(std::string_view path); // without "Resources/"

    // A pack's file: the newer one that was fetched, or else the one that came with the program.
    static std::string AssetBundleName2Url(std::string_view name);
    static std::string AssetBundleName2ExterUrl(std::string_view name); // where a fetched one lies, or would lie
    static std::string AssetBundleUrl2Name(std::string_view url);
};
} // namespace game
