#pragma once
#include <string>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"
#include "game/ids/Ids.h"

namespace game {
struct TDUnlockProcessConf;

// Some buildings have no pad: they open one after the other, when enough upgrades have been bought. The current step is
// derived from the buildings that are already open, so no save can lose one.
class UnlockProcessMgr : public TSingleton<UnlockProcessMgr> {
public:
    void OnSingletonInit() override;

    const TDUnlockProcessConf* currentStep() const;        // null: no building is waiting on this map
    int CurProcessId() const;                              // -1: likewise
    int CurrendUINum() const;                              // upgrades within the current step …
    int CurrentTotalNum() const;                           // … out of this many
    static bool isWaitingForUpgrades(BuildingId building); // still locked, and not for sale
    std::string progressHint() const; // "…: 7 more to unlock the Parts Works"; empty when none waits

    // Whether an upgrade counts towards the next building, tasks and goals. One that raises others doesn't, but they do.
    static bool isCounted(UpgradeId upgrade);
private:
    void OnUpgradeInfo(UpgradeId upgrade);
    void AddUpgradeProcess();
    void CheckProcess();
};
} // namespace game
