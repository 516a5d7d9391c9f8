#pragma once
#include <string>

#include "engine/base/Fields.h"

namespace game {
// Configuration of a tree or rock, written by designers.
struct ChopDataSO {
    int type = 0, recorverTime = 0; // item; seconds until it has regrown
    std::string objChop, objGoldChop;
    int goldenAppearRate = 10, goldenRewardRate = 5;
    RECORD(ChopDataSO, type, recorverTime, objChop, objGoldChop, goldenAppearRate, goldenRewardRate)
};

// The same for a crop.
struct SoilDataSO {
    int type = 0, price = 0, harvestCount = 3, growTime = 10; // item; maximum number of flying pieces; seconds
    std::string obj2Immaturate, obj2Grown, obj2Harvest, colorParticleName;
    bool randomGrow = true; // with a random rotation
    RECORD(SoilDataSO, type, price, harvestCount, growTime, obj2Immaturate, obj2Grown, obj2Harvest, colorParticleName,
           randomGrow)
};

// The same for animals.
struct ZooDataSO {
    int type = 0, amount = 0, growTime = 10; // seconds
    std::string animal;
    RECORD(ZooDataSO, type, amount, growTime, animal)
};

// Configuration of a production process, with the models shown at each stage.
struct ProgressingDataSO {
    int iD = 0;
    float addPrepareItemTime = 1, prepareItemInterval = 1; // seconds
    std::string objPreparing, objWorking;
    float getFinishItemTime = 1, finishItemInterval = 1;
    std::string objFinished;
    RECORD(ProgressingDataSO, iD, addPrepareItemTime, prepareItemInterval, objPreparing, objWorking, getFinishItemTime,
           finishItemInterval, objFinished)
};
} // namespace game
