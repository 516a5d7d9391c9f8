#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace game {
// Writable folders. Each path ends in "/", and its folder exists.
struct FilePath {
    static std::string persistentDataPath();
    static std::string persistentDataPath4Res(); // a file here replaces the packed one of the same name
    static std::string GetPersistentPath(std::string_view folder); // "portrait/"
    // The path of a name inside a folder, whether or not it exists. "" if the name leads out of the folder: an absolute
    // path, "..", a link.
    static std::string Inside(std::string_view folder, std::string_view name);
};

// The game's data files, by names like "config/const.txt". From any thread.
struct FileMgr {
    static void AddSearchPath(std::string folder); // searched after "Res/"; call it before any file is read
    static bool FileExists(std::string_view name);
    static std::optional<std::string> ReadSync(std::string_view name);   // none, with a log line, if unknown
    static std::optional<std::string> ReadPacked(std::string_view name); // the same, but ignores replacements
    static std::string FindFilePathInExteral(std::string_view name);     // path of the replacement; "" if there is none
};
} // namespace game
