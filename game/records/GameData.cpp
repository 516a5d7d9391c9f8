#include "game/records/GameData.h"

#include "framework/core/EventSystem.h"
#include "game/ids/EventID.h"

namespace game {
void SignData::ResetDaily()
{
    signed_ = 0;
    Send(EventID::OnSignReset);
}

void GameData::AddPlayAdCount()
{
    ++playAdTotalCount;
    ++dailyAdCount;
    Send(EventID::OnAdPlayed);
}

void GameData::AddLevel()
{
    ++gameLevel;
    Send(EventID::OnAddLevel);
}
} // namespace game
