#pragma once
#include <map>
#include <string>

#include "framework/Engine.h"
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
// Records where the player's coins come from.
class IncomeTracker : public engine::Object {
public:
    IncomeTracker();
    void Update(); // call it in each frame; records the coins on quays and the loads of trucks
    const std::map<std::string, std::int64_t>& sums() const { return m_sums; } // coins by source
private:
    void OnPackItemStack(ItemTypeEnum type, std::int64_t change);
    std::string Source() const;

    std::map<BuildingId, std::int64_t> m_coinsOnQuays; // by quay
    std::map<BuildingId, int> m_truckLoads;            // by truck bay
    std::map<std::string, std::int64_t> m_sums;
    std::int64_t m_earnedByWork = 0;
};
} // namespace game
