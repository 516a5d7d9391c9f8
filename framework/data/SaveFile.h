#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Fields.h"

namespace game {
// The files of the save documents: encrypted texts in the folder "cache". The two key texts are stored there as well,
// one per line in "key" and again in "key.copy". They are generated if missing.
struct SaveFile {
    static std::string folder();                          // ends with "/"
    static std::string PathOf(std::string_view document); // "WorldData", or "WorldData+2" for a file that ends with "2"
    static int NameHash(std::string_view name);           // for ASCII text

    // Writes all documents or none, even if the program is killed or the power fails: texts by document name.
    static bool Write(const std::map<std::string, std::string>& documents);
    static void FinishWriting();                      // completes an interrupted Write; call it before reading
    static bool isUnsaved(std::string_view document); // its latest text couldn't be written
    static bool isAnyUnsaved();
    // None if there is no text or it is damaged. Throws UnreadableFile if the keys can't be read.
    static std::optional<std::string> Read(const std::string& path);
    static std::optional<std::string> Decipher(const std::string& bytes);

    // Whether a text belongs to a document with these fields. Any JSON record can be read as any document, so this
    // checks how many fields match. It accepts old saves even if an update has added many fields or removed some.
    static bool belongsTo(const std::string& text, const engine::FieldList& fields);

    // For moving saves to another device: the text of "key", or "" if there is none, and decryption with such a text.
    static std::string KeyText();
    static bool SetKeyText(const std::string& text); // existing saves can't be decrypted any more
    static std::optional<std::string> Decipher(const std::string& bytes, const std::string& keyText);
};
} // namespace game
