#pragma once
#include <limits>
#include <string>
#include <vector>

#include "framework/core/Helper.h"
#include "framework/data/Table.h"

namespace game {
struct TDRemoteConfig {
    static constexpr std::string_view FILE = "remote_config";
    std::string id, value;
    ROW(TDRemoteConfig, id, value)
};

// Settings of the services, by name. A value below `least` counts as missing.
struct TDRemoteConfigTable : Table<TDRemoteConfig> {
    static int QueryInt(std::string_view key, int fallback, int least = std::numeric_limits<int>::min())
    {
        const TDRemoteConfig* const row = GetData(key);
        const int value = row ? Helper::String2Int(row->value) : fallback;
        return value < least ? fallback : value;
    }
    static float QueryFloat(std::string_view key, float fallback, float least = std::numeric_limits<float>::lowest())
    {
        const TDRemoteConfig* const row = GetData(key);
        const float value = row ? Helper::String2Float(row->value) : fallback;
        return value < least ? fallback : value;
    }
    static std::string QueryString(std::string_view key, std::string_view fallback)
    {
        const TDRemoteConfig* const row = GetData(key);
        return row ? row->value : std::string(fallback);
    }
    static std::vector<int> QueryIntList(std::string_view key, const std::vector<int>& fallback) // "1#2#3"
    {
        const TDRemoteConfig* const row = GetData(key);
        return row ? Helper::String2ListInt(row->value, '#') : fallback;
    }
    static std::vector<float> QueryFloatList(std::string_view key, const std::vector<float>& fallback)
    {
        const TDRemoteConfig* const row = GetData(key);
        return row ? Helper::String2ListFloat(row->value, '#') : fallback;
    }
};
} // namespace game
