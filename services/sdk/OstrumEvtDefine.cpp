#include "services/sdk/OstrumEvtDefine.h"

#include <map>

#include "framework/core/Log.h"

namespace game {
struct Action {
    int interval = 0, count = 0;
};

static std::map<std::string, Action> s_actions;

void OstrumEvtDefine::SetPlayerActionInterval(const std::string& type, int interval, bool cleanCount)
{
    const auto [known, isNew] = s_actions.try_emplace(type);
    if (!isNew)
        Log::w("same type has been set already, will update the interval: {0}", type);
    known->second = {interval, cleanCount ? 0 : known->second.count};
}

int OstrumEvtDefine::GetActionIntervalFromType(const std::string& type)
{
    const auto known = s_actions.find(type);
    if (known != s_actions.end())
        return known->second.interval;
    Log::e("call OstrumEvt_SetPlayerAction() to set interval first! error type: {0}", type);
    return 0;
}

bool OstrumEvtDefine::AddPlayerActionCount(const std::string& type, int count)
{
    const int interval = GetActionIntervalFromType(type);
    if (!s_actions.contains(type))
        return false;
    int& sum = s_actions[type].count;
    const bool isDue = (sum += count) >= interval;
    if (isDue)
        sum = 0;
    return isDue;
}
} // namespace game
