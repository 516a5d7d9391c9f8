#include "game/records/GameData.h"

#include <algorithm>

#include "framework/core/EventSystem.h"
#include "game/ids/events/Gifts.h"
#include "game/ids/events/Goals.h"
#include "game/ids/events/Unhandled.h"
#include "game/records/PlayerInfoMgr.h"

namespace game {
// Days since the first start, as of the last daily reset.
static int Today() { return PlayerInfoMgr::data().passDay; }

bool SignData::CanSign() const
{
    constexpr int GIFTS = 8;
    return signed_ == 0 && Today() >= signDay && signIndex < GIFTS;
}

void SignData::DoSign()
{
    signDay = Today();
    ++signIndex;
    signed_ = 1;
    Send(Events::OnDoSign);
}

void SignData::ResetDaily()
{
    signed_ = 0;
    signDay = std::min(signDay, Today()); // it may have been set while the clock was ahead
    Send(Events::OnSignReset);
}

void GameData::AddPlayAdCount()
{
    ++playAdTotalCount;
    ++dailyAdCount;
    Send(Events::OnAdPlayed);
}

void GameData::AddLevel()
{
    ++gameLevel;
    Send(Events::OnAddLevel);
}
} // namespace game
