#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace game {
// The folders of what changes; each ends in "/" and exists.
struct FilePath {
    static std::string persistentDataPath();
    static std::string persistentDataPath4Res(); // a file here replaces the packed one of the same name
    static std::string GetPersistentPath(std::string_view folder); // "portrait/"
    // Where a name lies below a folder, also before there is anything. "" for one that leads out of it: an absolute
    // name, "..", a link.
    static std::string Inside(std::string_view folder, std::string_view name);
};

// The game's data files, by names like "config/const.txt". From any thread.
struct FileMgr {
    static void AddSearchPath(std::string folder); // files there count, too, behind those of "Res/"; before any is read
    static bool FileExists(std::string_view name);
    static std::optional<std::string> ReadSync(std::string_view name);   // unknown: none and one log line
    static std::optional<std::string> ReadPacked(std::string_view name); // the same, whatever replaces it
    static std::string FindFilePathInExteral(std::string_view name);     // the replacement's; "" when there is none
};
} // namespace game
