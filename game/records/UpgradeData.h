#pragma once
#include "engine/base/Fields.h"
#include "game/ids/Ids.h"
#include "game/records/FindRecord.h"

namespace game {
class UpgradeItemData : public engine::Object {
public:
    UpgradeId id{};
    int level = 1;
    RECORD(UpgradeItemData, id, level)
};

// Upgrades of the current map, in order of registration. For effects, prices and purchases see
// upgrades/UpgradeHandler.h.
struct UpgradeData {
    std::vector<UpgradeItemData> lstUpgradeInfo;
    RECORD(UpgradeData, lstUpgradeInfo)

    UpgradeItemData* Find(UpgradeId id) { return FindRecord(lstUpgradeInfo, &UpgradeItemData::id, id); }
    void CleanData() { lstUpgradeInfo.clear(); }
};
} // namespace game
