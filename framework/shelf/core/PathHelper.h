#pragma once
#include <string>
#include <string_view>

namespace game {
struct PathHelper {
    static std::string_view FileNameWithoutSuffix(std::string_view name); // ".hidden" stays
    static std::string_view FullAssetPath2Name(std::string_view path);    // "ui/MainPanel.json" is "MainPanel"
    static std::string GetFolderPath(std::string_view file);              // from the root on, with "/" at its end
};
} // namespace game
