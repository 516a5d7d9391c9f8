#pragma once
#include "engine/base/Fields.h"
#include "game/ids/Ids.h"
#include "game/records/FindRecord.h"

namespace game {
// A piece being processed.
struct WorkPiece {
    int extraIndex = -1;    // variant, inherited by the product
    double secondsLeft = 0; // until the product is ready
    RECORD(WorkPiece, extraIndex, secondsLeft)
};

// Work in progress of a factory, so that nothing is lost when the game closes.
class FactoryInfoRecorder : public engine::Object {
public:
    BuildingId index{};
    std::vector<int> lstTypesIn, lstTypesOut; // kept for existing saves
    std::vector<WorkPiece> lstWork;           // oldest first
    RECORD(FactoryInfoRecorder, index, lstTypesIn, lstTypesOut, lstWork)
};

struct FactoryData {
    std::vector<FactoryInfoRecorder> lstData;
    RECORD(FactoryData, lstData)

    FactoryInfoRecorder& AddData(BuildingId index)
    {
        return FindOrAddRecord(lstData, &FactoryInfoRecorder::index, index);
    }
    void CleanData() { lstData.clear(); }
};
} // namespace game
