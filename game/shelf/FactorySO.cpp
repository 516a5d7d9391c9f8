#include "game/shelf/FactorySO.h"

#include "framework/core/Log.h"

namespace game {
const FactoryProductConf* FactorySO::GetProdConfByType(ItemTypeEnum type)
{
    if (m_DictProductConfs.empty())
        for (const FactoryProductConf& conf : productConfs)
            if (!m_DictProductConfs.emplace(conf.prod, &conf).second)
                Log::e("conf error, there's a same type prod");
    const auto found = m_DictProductConfs.find(type);
    return found == m_DictProductConfs.end() ? nullptr : found->second;
}
} // namespace game
