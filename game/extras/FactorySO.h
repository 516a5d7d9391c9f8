#pragma once
#include <vector>

#include "engine/base/Fields.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
struct FactoryCropNeed {
    ItemTypeEnum crop{};
    int need = 0;
    RECORD(FactoryCropNeed, crop, need)
};

struct FactoryProductConf {
    ItemTypeEnum prod{};
    float priceAddtive = 0, prodTime = 10; // the latter in seconds
    int unlockLvl = 1;
    std::vector<FactoryCropNeed> cropNeed;
    RECORD(FactoryProductConf, prod, priceAddtive, prodTime, unlockLvl, cropNeed)
};

// The possible products of a factory and their ingredients, configured by designers.
class FactorySO {
    RECORD(FactorySO, productConfs)
public:
    const FactoryProductConf* GetProdConfByType(ItemTypeEnum type) const; // uses the first of duplicate entries

    std::vector<FactoryProductConf> productConfs;
};
} // namespace game
