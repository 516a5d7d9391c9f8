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
    float priceAddtive = 0, prodTime = 10; // the second one in seconds
    int unlockLvl = 1;
    std::vector<FactoryCropNeed> cropNeed;
    RECORD(FactoryProductConf, prod, priceAddtive, prodTime, unlockLvl, cropNeed)
};

// What works could make, and of what, as designers note it.
class FactorySO {
    RECORD(FactorySO, productConfs)
public:
    const FactoryProductConf* GetProdConfByType(ItemTypeEnum type) const; // of two for one product the first counts

    std::vector<FactoryProductConf> productConfs;
};
} // namespace game
