#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/DateTime.h"

namespace engine {
// A file that the player would miss. Beside it lies the text that stood there before the last write, as "PATH.last". What
// is damaged is set aside, never written over.
struct KeptFile {
    using Take = std::function<bool(const std::string& text)>; // false: it makes no sense

    enum class Found { Nothing, File, OneBefore, Lost }; // Lost: there was something, and none of it makes sense

    // Offers the file, and then the one before it. Throws UnreadableFile when one is there that can't be read: it may be
    // sound, so nobody should begin anew.
    static Found Read(const std::string& path, const Take& take);
    static DateTime TimeOfOneBefore(const std::string& path); // when it was written
    static bool Write(const std::string& path, std::string_view text);
    // Several texts that belong together, by their names in a folder, which ends with "/": also after a power cut all of
    // them are new, or none. Whoever reads them calls FinishWriting first.
    static bool WriteTogether(const std::string& folder, const std::map<std::string, std::string>& texts);
    static void FinishWriting(const std::string& folder);
    static void SetAside(const std::string& path); // under a name of its own, for whoever can mend it
};
} // namespace engine
