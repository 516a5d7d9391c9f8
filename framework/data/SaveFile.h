#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace game {
// The files of the save documents: enciphered texts in the folder "cache". The two key texts lie beside them in the
// file "key", a line each, and again in "key.copy". They are made up when there are none.
struct SaveFile {
    static std::string PathOf(std::string_view documentName);
    static int NameHash(std::string_view name); // of plain letters

    // All or nothing, also when the program is killed.
    static bool Write(const std::string& path, std::string_view text);
    static bool isAnyUnsaved(); // the latest text of some file couldn't be written
    // None when there is no text in it, or a damaged one. Throws UnreadableFile when the keys can't be read.
    static std::optional<std::string> Read(const std::string& path);
    static std::optional<std::string> Decipher(const std::string& bytes);
};
} // namespace game
