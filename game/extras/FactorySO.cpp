#include "game/extras/FactorySO.h"

#include <algorithm>

#include "framework/core/Log.h"

namespace game {
const FactoryProductConf* FactorySO::GetProdConfByType(ItemTypeEnum type) const
{
    const auto found = std::ranges::find(productConfs, type, &FactoryProductConf::prod);
    if (found == productConfs.end())
        return nullptr;
    if (std::find_if(found + 1, productConfs.end(), [type](const auto& conf) { return conf.prod == type; }) !=
        productConfs.end())
        Log::e("conf error, there's a same type prod");
    return &*found;
}
} // namespace game
