#pragma once
#include <string>

#include "engine/base/Fields.h"

namespace game {
// What a source is worth, as designers note it.
struct ChopDataSO {
    int type = 0, recorverTime = 0; // item; seconds until it has grown again
    std::string objChop, objGoldChop;
    int goldenAppearRate = 10, goldenRewardRate = 5;
    RECORD(ChopDataSO, type, recorverTime, objChop, objGoldChop, goldenAppearRate, goldenRewardRate)
};

// The same for animals.
struct ZooDataSO {
    int type = 0, amount = 0, growTime = 10; // seconds
    std::string animal;
    RECORD(ZooDataSO, type, amount, growTime, animal)
};
} // namespace game
