#pragma once
#include "engine/base/Fields.h"
#include "game/ids/Ids.h"
#include "game/records/FindRecord.h"

namespace game {
class AbstractUpgradeHandler;

class UpgradeItemData : public engine::Object {
public:
    UpgradeId id{};
    int level = 1;
    RECORD(UpgradeItemData, id, level)
};

// The upgrades of the current map, in the order in which their owners registered them.
struct UpgradeData {
    std::vector<UpgradeItemData> lstUpgradeInfo;
    RECORD(UpgradeData, lstUpgradeInfo)

    UpgradeItemData* Find(UpgradeId id) { return FindRecord(lstUpgradeInfo, &UpgradeItemData::id, id); }
    engine::Ref<AbstractUpgradeHandler> AddUpgradeItem(UpgradeId id); // at level 1, unless it is there
    engine::Ref<AbstractUpgradeHandler>
    GetUpgradeItem(UpgradeId id);    // absent: nobody has added it, or no table knows it
    float ValueOf(UpgradeId id);     // what its level gives; 0 for an absent one
    bool IsUpgradable(UpgradeId id); // there is a next level, and the player can pay it
    void CleanData() { lstUpgradeInfo.clear(); }
};
} // namespace game
