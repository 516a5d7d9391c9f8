#pragma once
#include "engine/base/Fields.h"
#include "game/core/records/FindRecord.h"

namespace game {
class UpgradeItemData : public engine::Object {
public:
    int id = 0; // row of the upgrade table
    int level = 1;
    RECORD(UpgradeItemData, id, level)
};

// The upgrades of the current map, in the order in which their owners registered them.
struct UpgradeData {
    std::vector<UpgradeItemData> lstUpgradeInfo;
    RECORD(UpgradeData, lstUpgradeInfo)

    UpgradeItemData* Find(int id) { return FindRecord(lstUpgradeInfo, &UpgradeItemData::id, id); }
    void CleanData() { lstUpgradeInfo.clear(); }
};
} // namespace game
