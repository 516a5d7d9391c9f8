#pragma once
#include "game/records/GameData.h"

namespace game {
// Analytics only receive a player's first few actions of each kind, as with felled trees (GameEvtMgr::ReportCut). The
// save file stores how many are still to be reported. Each function returns whether to report the current action.
struct FirstActions {
    static bool CheckPickCount(GuideData& data) { return CountDown(data.pickUpCount); }
    static bool CheckStockCount(GuideData& data) { return CountDown(data.stockInCount); }
private:
    static bool CountDown(int& left) { return left > 0 && left-- > 0; }
};
} // namespace game
