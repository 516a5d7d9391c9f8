#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace game {
struct PathHelper {
    static std::string_view FileNameWithoutSuffix(std::string_view name);        // ".hidden" stays
    static std::string_view FullAssetPath2Name(std::string_view path);           // "ui/MainPanel.json" is "MainPanel"
    static std::string_view GetParentDir(std::string_view path, int levels = 1); // "a/b/c" with 2: "a"
    // All entries with this name below a folder; links are not followed.
    static std::vector<std::string> GetFileInFolder(std::string_view folder, std::string_view name);
    static std::vector<std::string> GetFolderInFolder(std::string_view folder, std::string_view name);
    static std::string GetFolderPath(std::string_view file); // absolute, with "/" at the end
};
} // namespace game
