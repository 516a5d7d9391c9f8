#include "framework/data/DataRecord.h"

#include <algorithm>

#include "engine/base/Numbers.h"
#include "engine/platform/Settings.h"
#include "framework/core/Helper.h"
#include "framework/core/Log.h"

namespace game {
static constexpr const char *SETTING = "DataRecord", *ABSENT = "|"; // never part of a value

void DataRecord::LoadFromFile()
{
    m_DataMap.clear();
    m_IsMapDirty = false;
    for (const std::string& cell : Helper::Split(engine::Settings::Text(SETTING), '|'))
        if (const std::size_t colon = cell.find(':'); colon != std::string::npos && !Find(cell.substr(0, colon)))
            m_DataMap.emplace_back(cell.substr(0, colon), cell.substr(colon + 1));
}

void DataRecord::Save()
{
    if (!std::exchange(m_IsMapDirty, false))
        return;
    std::string text;
    for (const auto& [key, value] : m_DataMap)
        text += '|' + key + ':' + value;
    engine::Settings::Set(SETTING, text);
    engine::Settings::Save();
}

void DataRecord::Reset()
{
    m_DataMap.clear();
    m_IsMapDirty = true;
}

const std::string* DataRecord::Find(std::string_view key) const
{
    const auto found = std::ranges::find(m_DataMap, key, &std::pair<std::string, std::string>::first);
    return found == m_DataMap.end() ? nullptr : &found->second;
}

std::string DataRecord::GetString(std::string_view key, std::string_view fallback) const
{
    const std::string* const value = Find(key);
    return value ? *value : std::string(fallback);
}

bool DataRecord::GetBool(std::string_view key, bool fallback) const
{
    const std::string value = GetString(key, ABSENT);
    return value == ABSENT ? fallback : value == "1";
}

int DataRecord::GetInt(std::string_view key, int fallback) const
{
    const std::string value = GetString(key, ABSENT);
    return value == ABSENT ? fallback : Helper::String2Int(value);
}

float DataRecord::GetFloat(std::string_view key, float fallback) const
{
    const std::string value = GetString(key, ABSENT);
    return value == ABSENT ? fallback : Helper::String2Float(value);
}

void DataRecord::SetFloat(std::string_view key, float value) { SetString(key, engine::ExactText(value)); }

void DataRecord::SetString(std::string_view key, std::string_view value)
{
    if (key.find_first_of("|:") != std::string_view::npos || value.find('|') != std::string_view::npos)
        return Log::e("DataRecord can't store \"{0}\": \"|\" and \":\" are separators", key);
    const auto known = std::ranges::find(m_DataMap, key, &std::pair<std::string, std::string>::first);
    if (known != m_DataMap.end())
        known->second = value;
    else
        m_DataMap.emplace_back(key, value);
    m_IsMapDirty = true;
}
} // namespace game
