#pragma once
#include <string_view>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"
#include "game/ids/Ids.h"

namespace game {
// Tells analytics what happens in the world, so that its rules needn't.
class GameEvtMgr : public TSingleton<GameEvtMgr> {
public:
    void Init();                                   // once the world stands
    static void ReportCut(std::int64_t freeSpace); // the player has cut something; only his first ten are of interest
    static void ReportUpgrade(BuildingId owner, UpgradeId upgrade, std::int64_t paid);
    static void ReportMgrHire(std::string_view rewards); // what the managers were drawn by
private:
    void SendUserProp();
    void OnUpgradeInfo(UpgradeId id, std::int64_t paid);
    void OnBuildingUnlock(int entity, BuildingId building);
    static void ReportUnlock(BuildingId building);
};
} // namespace game
