#pragma once
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "game/tables/UpgradeLevels.h"
#include "tools/balance/PlayableIsland.h"

namespace balance {
// The levels of all upgrades on one map, with values and prices from the game's own tables.
class Upgrades {
public:
    explicit Upgrades(int mapIndex);

    int map() const { return m_map; }
    int level(game::UpgradeId id) const;
    bool isMax(game::UpgradeId id) const { return level(id) >= int(m_upgrades.at(id).steps.size()); }
    double value(game::UpgradeId id) const;           // at the current level
    std::int64_t nextPrice(game::UpgradeId id) const; // -1 at the highest level
    std::int64_t sellPrice(game::ItemTypeEnum item) const;
    int experience() const { return m_experience; }
    int changes() const { return m_changes; } // number so far

    void Copy(const PlayableIsland& other); // all levels
    void Raise(game::UpgradeId id);         // including the upgrades bound to it
    void Lower(game::UpgradeId id);         // likewise, for comparisons; the experience stays
private:
    int m_map;
    int m_experience = 0, m_changes = 0;
    struct Upgrade {
        std::vector<game::UpgradeLevel> steps;
        int level = 1;
    };
    std::unordered_map<game::UpgradeId, Upgrade> m_upgrades;
};
} // namespace balance
