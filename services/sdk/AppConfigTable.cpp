#include "services/sdk/AppConfigTable.h"

#include <algorithm>

#include "engine/base/Numbers.h"
#include "engine/platform/Settings.h"
#include "framework/core/Helper.h"
#include "framework/core/RandomHelper.h"
#include "framework/data/I18Mgr.h"
#include "services/sdk/AppsflyerDataAdapter.h"
#include "services/sdk/RemoteConfigTable.h"
#include "services/sdk/SDKConfig.h"

namespace game {
using Handler = TDAppConfigTable::ConfigHandler;

std::string Handler::Value(std::string_view field) const
{
    const TDAppConfig* const row = GetData(identifier + "." + std::string(field));
    return row ? row->value : "";
}

std::string Handler::InLanguage(std::string_view field) const
{
    const std::string own = Value(std::string(field) + "_" + I18Mgr::S().langugePrefix());
    return own.empty() ? Value(field) : own;
}

const std::vector<Handler>& TDAppConfigTable::GetConfigHandlerList()
{
    if (s_all)
        return *s_all;
    s_all.emplace();
    for (const TDAppConfig* const row : dataList())
        if (row->value == "Android" || row->value == "Universal")
            s_all->push_back({row->id});
    return *s_all;
}

const std::vector<Handler>& TDAppConfigTable::GetExtensionConfigList()
{
    if (s_others)
        return *s_others;
    s_others = GetConfigHandlerList();
    std::erase_if(*s_others, [own = SDKConfig::bundleId()](const Handler& app) { return app.identifier == own; });
    return *s_others;
}

void TDAppConfigTable::Reset()
{
    s_all.reset();
    s_others.reset();
}

std::optional<Handler> TDAppConfigTable::GetConfigHandler(std::string_view identifier)
{
    const std::vector<Handler>& all = GetConfigHandlerList();
    const auto found = std::ranges::find(all, identifier, &Handler::identifier);
    return found == all.end() ? std::nullopt : std::optional(*found);
}

std::optional<Handler> TDAppConfigTable::GetRandomExtensionConfig()
{
    const std::vector<Handler>& others = GetExtensionConfigList();
    return others.empty() ? std::nullopt : std::optional(PickOne(others));
}

void ConfigMgr::OnSingletonInit()
{
    constexpr std::string_view STARTTIMEKEY = "key_firstopen_second";
    const auto stored = engine::ParseLong(engine::Settings::Text(STARTTIMEKEY));
    m_FirstOpenTime = stored ? *stored : Helper::GetCurrentTimeSecond();
    if (!stored)
        engine::Settings::Set(STARTTIMEKEY, std::to_string(m_FirstOpenTime));
}

bool ConfigMgr::isAppOnline()
{
    const TDRemoteConfig* const row = TDRemoteConfigTable::Find("key_app_state");
    return !row || engine::LowerCase(engine::Trimmed(row->value)) == "online";
}

bool ConfigMgr::isBigBoomOpen() { return AppsFlyerInstance::IsNonOrganicUser(); }
} // namespace game
