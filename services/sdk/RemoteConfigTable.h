#pragma once
#include "framework/core/Helper.h"
#include "framework/data/Table.h"

namespace game {
struct TDRemoteConfig {
    static constexpr std::string_view FILE = "remote_config";
    std::string id, value;
    ROW(TDRemoteConfig, id, value)
};

// How the services are tuned, by name.
struct TDRemoteConfigTable : Table<TDRemoteConfig> {
    static int QueryInt(std::string_view key, int fallback)
    {
        const TDRemoteConfig* const row = GetData(key);
        return row ? Helper::String2Int(row->value) : fallback;
    }
    static float QueryFloat(std::string_view key, float fallback)
    {
        const TDRemoteConfig* const row = GetData(key);
        return row ? Helper::String2Float(row->value) : fallback;
    }
};
} // namespace game
