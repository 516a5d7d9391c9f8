#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/DateTime.h"

namespace engine {
// A file whose content must not be lost. The text from before the last write is kept as "PATH.last". Damaged files are
// renamed, never overwritten.
struct BackedUpFile {
    using Take = std::function<bool(const std::string& text)>; // false: the text is invalid

    enum class ReadResult { Nothing, File, Backup, Lost }; // Lost: there were files, but none is valid

    // Passes the text of the file to `take`, and if that fails, the one before it. Throws UnreadableFile if a file
    // exists but can't be read: it may be intact, so don't replace it.
    static ReadResult Read(const std::string& path, const Take& take);
    static DateTime lastBackupTime(const std::string& path); // when it was written
    static bool Write(const std::string& path, std::string_view text);
    // Writes several texts that belong together, by their names in a folder, which ends with "/". Even after a power
    // cut, either all of them are new or none. Call FinishWriting before reading them.
    static bool WriteTogether(const std::string& folder, const std::map<std::string, std::string>& texts);
    static void FinishWriting(const std::string& folder);
    static void RenameDamaged(const std::string& path); // renames a damaged file, so that it can still be repaired
};
} // namespace engine
