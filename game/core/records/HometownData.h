#pragma once
#include "framework/data/IDataClass.h"
#include "game/core/records/FindRecord.h"
#include "game/core/records/PackData.h"

namespace game {
// One lane, which makes gems every hour.
class HometownBuildingInfoRecorder : public engine::Object {
public:
    int id = 0;
    int buildLvl = 0;              // 0: locked
    std::int64_t prodAmount = 0;   // gems made and not yet taken
    engine::DateTime nextProdTime; // none while locked
    RECORD(HometownBuildingInfoRecorder, id, buildLvl, prodAmount, nextProdTime)
};

struct HometownBuildData {
    std::vector<HometownBuildingInfoRecorder> lstDatas;
    RECORD(HometownBuildData, lstDatas)

    HometownBuildingInfoRecorder& GetData(int id); // a new one is locked
};

// What the boats bring to the town.
struct HometownResData {
    std::vector<StackableItemData> lstStackItems;
    RECORD(HometownResData, lstStackItems)

    StackableItemData* GetStackItemByType(ItemTypeEnum type)
    {
        return FindRecord(lstStackItems, &StackableItemData::propType, type);
    }
};

class HometownData : public IDataClass {
public:
    HometownBuildData buildData;
    HometownResData resData;
    RECORD(HometownData, buildData, resData)
};

inline HometownBuildingInfoRecorder& HometownBuildData::GetData(int id)
{
    if (HometownBuildingInfoRecorder* lane = FindRecord(lstDatas, &HometownBuildingInfoRecorder::id, id))
        return *lane;
    lstDatas.emplace_back().id = id;
    return lstDatas.back();
}
} // namespace game
