#pragma once
#include "engine/base/Fields.h"

namespace game {
// Kept for the saves that hold them; factories work from their warehouse records.
struct FactoryInfoRecorder {
    int index = 0;
    std::vector<int> lstTypesIn, lstTypesOut;
    RECORD(FactoryInfoRecorder, index, lstTypesIn, lstTypesOut)
};

struct FactoryData {
    std::vector<FactoryInfoRecorder> lstData;
    RECORD(FactoryData, lstData)
};
} // namespace game
