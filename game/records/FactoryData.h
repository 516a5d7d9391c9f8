#pragma once
#include "engine/base/Fields.h"
#include "game/ids/Ids.h"
#include "game/records/FindRecord.h"

namespace game {
// A piece in a machine.
struct WorkPiece {
    int extraIndex = -1;    // its variant, which the product keeps
    double secondsLeft = 0; // until that is there
    RECORD(WorkPiece, extraIndex, secondsLeft)
};

// What a factory is working on, so that the end of a game costs nothing.
class FactoryInfoRecorder : public engine::Object {
public:
    BuildingId index{};
    std::vector<int> lstTypesIn, lstTypesOut; // kept for the saves that hold them
    std::vector<WorkPiece> lstWork;           // the first has been in there for longest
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
