#pragma once
#include <string_view>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"
#include "game/ids/Ids.h"

namespace game {
// Reports what happens in the world to analytics, which keeps reports out of the game rules.
class GameEvtMgr : public TSingleton<GameEvtMgr> {
public:
    void Init();                                   // call when the world is loaded
    static void ReportCut(std::int64_t freeSpace); // the player has cut something; only the first ten are reported
    static void ReportUpgrade(BuildingId owner, UpgradeId upgrade, std::int64_t paid);
    static void ReportMgrHire(std::string_view rewards); // rewards: as passed to EmployeeMgr::HireMgr
private:
    void SendUserProp();
    void OnUpgradeInfo(UpgradeId id, std::int64_t paid);
    void OnBuildingUnlock(int entity, BuildingId building);
    static void ReportUnlock(BuildingId building);
};
} // namespace game
