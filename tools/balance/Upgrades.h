#pragma once
#include <cstdint>
#include <map>

namespace balance {
// The levels of all upgrades on one map, bought and priced by the game's own tables.
class Upgrades {
public:
    explicit Upgrades(int mapIndex) : m_map(mapIndex) {}

    int map() const { return m_map; }
    int level(int id) const;
    int maxLevel(int id) const;
    bool isMax(int id) const { return level(id) >= maxLevel(id); }
    double value(int id) const; // at its level
    std::int64_t nextPrice(int id) const;
    std::int64_t sellPrice(int item) const;
    int experience() const { return m_experience; }

    void Raise(int id); // and what is bound to it
    void Lower(int id);
private:
    int m_map;
    int m_experience = 0;
    std::map<int, int> m_levels;
};
} // namespace balance
