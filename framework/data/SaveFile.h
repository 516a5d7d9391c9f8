#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Fields.h"

namespace game {
// The files of the save documents: enciphered texts in the folder "cache". The two key texts lie beside them in the
// file "key", a line each, and again in "key.copy". They are made up when there are none.
struct SaveFile {
    static std::string folder();                          // ends with "/"
    static std::string PathOf(std::string_view document); // "WorldData"; or "WorldData+2", whose file ends with "2"
    static int NameHash(std::string_view name);           // of plain letters

    // All or nothing, also when the program is killed or the power goes: texts by the names of their documents.
    static bool Write(const std::map<std::string, std::string>& documents);
    static void FinishWriting();                      // what such an end has cut short: before anybody reads
    static bool isUnsaved(std::string_view document); // its latest text couldn't be written
    static bool isAnyUnsaved();
    // None when there is no text in it, or a damaged one. Throws UnreadableFile when the keys can't be read.
    static std::optional<std::string> Read(const std::string& path);
    static std::optional<std::string> Decipher(const std::string& bytes);

    // Each document reads whatever JSON record it is given, and finds next to nothing of its own in that of another. An
    // update may add any number of fields, or take some away: neither makes an old save a stranger.
    static bool isOwn(const std::string& text, const engine::FieldList& fields);

    // For saves that travel: the text of "key", or "" when there is none, and what it opens.
    static std::string KeyText();
    static bool SetKeyText(const std::string& text); // what the old one has enciphered is lost
    static std::optional<std::string> Decipher(const std::string& bytes, const std::string& keyText);
};
} // namespace game
