#pragma once
#include <string>

#include "engine/base/JsonFault.h"
#include "engine/base/Log.h"
#include "framework/core/ConfigAsset.h"

// Logs the file name after any messages that reading the file has caused.
template <class T> T ReadAndTell(std::string_view name)
{
    bool hasNews = false;
    const int listener = engine::AddLogListener(
        [](void* news, const engine::LogEntry& entry) {
            *static_cast<bool*>(news) |= entry.kind != engine::LogKind::Info;
        },
        &hasNews);
    engine::JsonNames::areChecked = true;
    T list = game::LoadConfig<T>(name);
    engine::JsonNames::areChecked = false;
    engine::RemoveLogListener(listener);
    if (hasNews)
        engine::WriteLog(engine::LogKind::Info, "    found in config/" + std::string(name) + ".json");
    return list;
}

// A list of content/config as the game reads it. Each list is read only once.
template <class T> const T& ReadList(std::string_view name)
{
    static const T list = ReadAndTell<T>(name);
    return list;
}
