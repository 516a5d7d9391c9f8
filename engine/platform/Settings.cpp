#include "engine/platform/Settings.h"

#include <atomic>
#include <map>

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/platform/BackedUpFile.h"
#include "engine/platform/Disk.h"
#include "engine/platform/Files.h"

namespace engine {
using nlohmann::json;

namespace {
struct SettingsState {
    std::map<std::string, Value, std::less<>> values;
    int changes = 0; // number of changes so far
    bool isLoaded = false, isReadable = true;
};
std::atomic<int> s_savedChanges = 0; // number of changes that the file contains

SettingsState& RawState()
{
    static SettingsState& state = *new SettingsState;
    return state;
}

SettingsState& Loaded()
{
    if (!RawState().isLoaded)
        Settings::Load();
    return RawState();
}

const Value& Find(std::string_view key)
{
    static const Value none;
    const auto found = Loaded().values.find(key);
    return found == Loaded().values.end() ? none : found->second;
}

std::string FilePath() { return Files::dataFolder() + "/settings.json"; }

Value FromJson(const json& value)
{
    if (value.is_boolean())
        return value.get<bool>();
    if (value.is_number_integer())
        return value.get<std::int64_t>();
    if (value.is_number())
        return value.get<double>();
    return value.is_string() ? Value(value.get<std::string>()) : Value();
}

json ToJson(const Value& value)
{
    return std::visit(
        []<class T>(const T& content) -> json {
            if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>)
                return content;
            return nullptr;
        },
        value.kind());
}
} // namespace

int Settings::Int(std::string_view key, int fallback) { return ToInt(double(Long(key, fallback))); }
std::int64_t Settings::Long(std::string_view key, std::int64_t fallback) { return Find(key).Long(fallback); }
float Settings::Float(std::string_view key, float fallback) { return float(Find(key).Number(double(fallback))); }
bool Settings::Bool(std::string_view key, bool fallback) { return Find(key).Bool(fallback); }
bool Settings::Has(std::string_view key) { return bool(Find(key)); }

std::vector<std::string> Settings::Keys()
{
    std::vector<std::string> keys;
    for (const auto& [key, value] : Loaded().values)
        keys.push_back(key);
    return keys;
}

std::string Settings::Text(std::string_view key, std::string_view fallback)
{
    const auto* text = std::get_if<std::string>(&Find(key).kind());
    return text ? *text : std::string(fallback);
}

void Settings::Set(std::string_view key, const Value& value)
{
    json converted = ToJson(value);
    if (converted.is_null())
        return WriteLog(LogKind::Error,
                        "the setting \"" + std::string(key) + "\" must be a boolean, a number or a string");
    if (ToJson(Find(key)) == converted)
        return;
    Loaded().values.insert_or_assign(std::string(key), value);
    ++Loaded().changes;
}

void Settings::Delete(std::string_view key)
{
    if (const auto found = Loaded().values.find(key); found != Loaded().values.end()) {
        Loaded().values.erase(found);
        ++Loaded().changes;
    }
}

void Settings::DeleteAll()
{
    Loaded().changes += !Loaded().values.empty();
    Loaded().values.clear();
}

static bool ParseSettings(const std::string& text)
{
    const json parsed = json::parse(text, nullptr, false);
    if (!parsed.is_object())
        return false;
    for (const auto& [key, value] : parsed.items())
        if (Value setting = FromJson(value))
            RawState().values.emplace(key, std::move(setting));
    return true;
}

void Settings::Load()
{
    Disk::Finish();
    RawState() = {.isLoaded = true};
    s_savedChanges = 0;
    RawState().isReadable = Guard("the settings", [] { BackedUpFile::Read(FilePath(), &ParseSettings); });
}

bool Settings::isReadable() { return Loaded().isReadable; }

bool Settings::isSaved() { return s_savedChanges == RawState().changes; }

void Settings::Save()
{
    const SettingsState& state = RawState();
    if (isSaved() || !state.isReadable || !Files::LockDataFolder())
        return;
    json all = json::object();
    for (const auto& [key, value] : state.values)
        all[key] = ToJson(value);
    Disk::Queue("settings", [path = FilePath(), text = all.dump(2, ' ', false, json::error_handler_t::replace) + "\n",
                             changes = state.changes] {
        if (BackedUpFile::Write(path, text))
            s_savedChanges = changes;
    });
}

bool Settings::SaveNow()
{
    Save();
    Disk::Finish();
    return isSaved();
}
} // namespace engine
