#include "game/records/BuildingData.h"

#include "game/records/FindRecord.h"

namespace game {
void BuildingLockInfoRecorder::UpdateNeed(int i, std::int64_t value)
{
    if (i >= 0 && i < int(needLefts.size()))
        needLefts[std::size_t(i)] = std::max<std::int64_t>(value, 0);
}

BuildingLockInfoRecorder* BuildingData::GetBuildingLockData(BuildingId index)
{
    return FindRecord(lstBuildingLockData, &BuildingLockInfoRecorder::index, index);
}

bool BuildingData::isOpen(BuildingId index)
{
    const BuildingLockInfoRecorder* const record = GetBuildingLockData(index);
    return record && record->unlocked;
}

BuildingLockInfoRecorder& BuildingData::AddBuildingLockData(BuildingId index, std::span<const std::int64_t> needs)
{
    if (BuildingLockInfoRecorder* record = GetBuildingLockData(index))
        return *record;
    BuildingLockInfoRecorder& record = lstBuildingLockData.emplace_back();
    record.index = index;
    record.needLefts.assign(needs.begin(), needs.end());
    return record;
}

SoilData& BuildingData::GetBuildingSoilData(BuildingId index)
{
    return FindOrAddRecord(lstBuildingSoilData, &SoilData::index, index);
}

void BuildingData::CleanData()
{
    lstBuildingLockData.clear();
    lstBuildingSoilData.clear();
}
} // namespace game
