#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace game {
// The files of the save documents: enciphered texts in the folder "cache". The two key texts lie beside them in the
// file "key", a line each, and are made up when an installation brings none.
struct SaveFile {
    static std::string PathOf(std::string_view documentName);
    static int NameHash(std::string_view name); // of plain letters

    // All or nothing, also when the program is killed.
    static bool Write(const std::string& path, std::string_view text);
    // None when there is no text in it, or a damaged one.
    static std::optional<std::string> Read(const std::string& path);
    static void SetAside(const std::string& path); // under a name of its own, for whoever can mend it
};
} // namespace game
