#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Value.h"

namespace engine {
// Small values by key that outlive the game. Setting is cheap; they reach the disk on pause, on quit and with Save().
struct Settings {
    static int Int(std::string_view key, int fallback = 0); // a value of another kind reads as the fallback
    static std::int64_t Long(std::string_view key, std::int64_t fallback = 0);
    static float Float(std::string_view key, float fallback = 0);
    static bool Bool(std::string_view key, bool fallback = false);
    static std::string Text(std::string_view key, std::string_view fallback = "");
    static bool Has(std::string_view key);

    static void Set(std::string_view key, const Value& value); // a truth, a number or a text
    static void Delete(std::string_view key);
    static void DeleteAll();

    static void Load(); // from the data folder. A broken file is set aside, and everything starts with its fallback
    static bool Save(); // only when something has changed
};
} // namespace engine
