#pragma once
#include <string>
#include <string_view>

#include "engine/assets/Pack.h"
#include "engine/base/Json.h"
#include "framework/core/Log.h"

namespace game {
// Loads settings of this build from content/config/NAME.json. Fields that are missing there keep their defaults.
template <class T> T LoadConfig(std::string_view name)
{
    T config;
    const std::string path = "config/" + std::string(name) + ".json";
    if (const auto text = engine::Pack::Read(path))
        engine::ReadJson(*text, &config, engine::FieldsOf<T>(), name); // errors name the file
    else
        Log::w("{0} is missing: using the default settings", path);
    return config;
}
} // namespace game
