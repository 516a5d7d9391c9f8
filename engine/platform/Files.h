#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {
// Whole files. What fails says so in its result and, but for a missing file, in the log.
struct Files {
    static std::optional<std::string> Read(const std::string& path);
    // Beside, then renamed: after a crash the old or the new text stands there, never half of one. Makes missing
    // folders.
    static bool Write(const std::string& path, std::string_view bytes);
    static bool Append(const std::string& path, std::string_view bytes);
    static bool Delete(const std::string& path); // true when nothing is left there
    static bool Has(const std::string& path);

    // Where the game keeps what the player would miss. Empty: the user's own data folder.
    static void SetDataFolder(const std::string& path);
    static const std::string& dataFolder(); // exists, and has no "/" at its end
    static std::string programFolder();     // where the running program lies
};
} // namespace engine
