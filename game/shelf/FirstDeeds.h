#pragma once
#include "game/records/GameData.h"

namespace game {
// Analytics hear only of a player's first deeds of a kind, as they do of the trees that he fells (GameEvtMgr::ReportCut). His
// save counts down how many are still to be told; these say whether this one is.
struct FirstDeeds {
    static bool CheckPickCount(GuideData& data) { return CountDown(data.pickUpCount); }
    static bool CheckStockCount(GuideData& data) { return CountDown(data.stockInCount); }
private:
    static bool CountDown(int& left) { return left > 0 && left-- > 0; }
};
} // namespace game
