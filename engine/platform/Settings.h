#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Value.h"

namespace engine {
// Small values by key that outlive the game. Setting is cheap; they reach the disk on pause, on quit and with Save(). Main
// thread only.
struct Settings {
    static int Int(std::string_view key, int fallback = 0); // a value of another kind reads as the fallback
    static std::int64_t Long(std::string_view key, std::int64_t fallback = 0);
    static float Float(std::string_view key, float fallback = 0);
    static bool Bool(std::string_view key, bool fallback = false);
    static std::string Text(std::string_view key, std::string_view fallback = "");
    static bool Has(std::string_view key);
    static std::vector<std::string> Keys();

    static void Set(std::string_view key, const Value& value); // a truth, a number or a text
    static void Delete(std::string_view key);
    static void DeleteAll();

    static void Load(); // from the data folder. For a damaged file the one before it serves, or else the fallbacks
    static bool isReadable(); // false: the file is there, but nobody can read it. It stays as it is
    static void Save();       // only when something has changed, and beside the game: see Disk.h
    static bool SaveNow();    // before the call ends. False when it couldn't be written
    static bool isSaved();    // nothing has changed since
};
} // namespace engine
