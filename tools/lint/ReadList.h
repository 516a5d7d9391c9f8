#pragma once
#include <string>

#include "engine/base/JsonErrors.h"
#include "engine/base/Log.h"
#include "framework/core/ConfigFile.h"

// Logs the file name after any messages that reading the file has caused.
template <class T> T ReadAndNameFile(std::string_view name)
{
    bool hasMessages = false;
    const int listener = engine::AddLogListener(
        [](void* result, const engine::LogEntry& entry) {
            *static_cast<bool*>(result) |= entry.kind != engine::LogKind::Info;
        },
        &hasMessages);
    engine::JsonChecks::areStrict = true;
    T list = game::LoadConfig<T>(name);
    engine::JsonChecks::areStrict = false;
    engine::RemoveLogListener(listener);
    if (hasMessages)
        engine::WriteLog(engine::LogKind::Info, "    found in config/" + std::string(name) + ".json");
    return list;
}

// A list of content/config as the game reads it. Each list is read only once.
template <class T> const T& ReadList(std::string_view name)
{
    static const T list = ReadAndNameFile<T>(name);
    return list;
}
