#include "services/sdk/TTEvtAdapter.h"

#include "engine/base/Numbers.h"
#include "engine/platform/Settings.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Helper.h"
#include "services/sdk/SDKEventID.h"

namespace game {
void TTEventSender::abConfsCallback(std::string_view result)
{
    if (result.empty() || std::exchange(m_HasFetched, true))
        return;
    std::string plain(result);
    std::erase(plain, '"');
    const std::vector<std::string> parts = Helper::Split(plain, '=');
    for (std::size_t i = 1; i < parts.size(); i += 2)
        m_ABConfDic[std::string(engine::Trimmed(parts[i - 1]))] = engine::Trimmed(parts[i]);
    if (!m_ABConfDic.empty())
        Send(Events::OnSevrinABAllFetch);
}

std::string TTEventSender::GetABTestConf(std::string_view key, std::string_view fallback)
{
    const auto known = m_ABConfDic.find(key);
    return known != m_ABConfDic.end() ? known->second
                                      : engine::Settings::Text("SevrinABConfig_" + std::string(key), fallback);
}
} // namespace game
