#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Value.h"

namespace engine {
// Persistent values by key. Setting one is cheap: it is written to the disk on pause, on quit or by Save(). Use only on
// the main thread.
struct Settings {
    static int Int(std::string_view key, int fallback = 0); // a value of another kind reads as the fallback
    static std::int64_t Long(std::string_view key, std::int64_t fallback = 0);
    static float Float(std::string_view key, float fallback = 0);
    static bool Bool(std::string_view key, bool fallback = false);
    static std::string Text(std::string_view key, std::string_view fallback = "");
    static bool Has(std::string_view key);
    static std::vector<std::string> Keys();

    static void Set(std::string_view key, const Value& value); // a boolean, a number or a text
    static void Delete(std::string_view key);
    static void DeleteAll();

    static void Load(); // from the data folder. If the file is damaged, uses the previous one, or else the fallbacks
    static bool isReadable(); // false: the file exists but can't be read. It is never overwritten then
    static void Save();       // only if something has changed, and in the background: see Disk.h
    static bool SaveNow();    // waits for the result. False if it couldn't be written
    static bool isSaved();    // nothing has changed since the last save
};
} // namespace engine
