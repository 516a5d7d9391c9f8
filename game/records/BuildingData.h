#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "game/ids/Ids.h"

namespace game {
// Payment progress of a building.
class BuildingLockInfoRecorder : public engine::Object {
public:
    BuildingId index{};
    std::vector<std::int64_t> needLefts; // amounts still to pay, in the order of the building's needs
    int unlocked = 0;                    // 1 once unlocked
    RECORD(BuildingLockInfoRecorder, index, needLefts, unlocked)

    void UpdateNeed(int i, std::int64_t value);
    void UpdateLockState(bool state) { unlocked = state; }
};

// One plot of a crop field.
struct SoilPieceData {
    std::string index; // position in the field, "x;y;z"
    int soilState = 0;
    bool isBoardUp = false, isBoardDown = false, isBoardRight = false, isBoardLeft = false;
    int type = 0; // the crop
    RECORD(SoilPieceData, index, soilState, isBoardUp, isBoardDown, isBoardRight, isBoardLeft, type)
};

class SoilData : public engine::Object {
public:
    BuildingId index{};
    int soilGroupId = -1;
    std::vector<SoilPieceData> lstPieceData;
    RECORD(SoilData, index, soilGroupId, lstPieceData)
};

struct BuildingData {
    std::vector<BuildingLockInfoRecorder> lstBuildingLockData;
    std::vector<SoilData> lstBuildingSoilData;
    RECORD(BuildingData, lstBuildingLockData, lstBuildingSoilData)

    BuildingLockInfoRecorder& AddBuildingLockData(BuildingId index,
                                                  std::span<const std::int64_t> needs); // keeps an existing record
    BuildingLockInfoRecorder* GetBuildingLockData(BuildingId index);
    bool isOpen(BuildingId index); // fully paid, and therefore working
    SoilData& GetBuildingSoilData(BuildingId index);
    void CleanData();
};
} // namespace game
