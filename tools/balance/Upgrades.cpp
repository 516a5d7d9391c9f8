#include "tools/balance/Upgrades.h"

#include "game/tables/ItemTables.h"
#include "game/tables/LevelTables.h"
#include "game/tables/UpgradeTables.h"

namespace balance {
using namespace game;

namespace {
struct Level {
    double value;
    std::int64_t price;
};

template <class Table> Level LevelOf(int id, int level, int map, auto value)
{
    const auto rows = Table::GetConfsByUpgradeId(id);
    if (level > int(rows.size()))
        return {0, -1};
    const auto& row = *rows[std::size_t(level) - 1];
    return {double(row.*value), row.CostOn(map)};
}

// A level that doesn't exist has the price -1.
Level Read(int id, int level, int map)
{
    const std::string& kind = TDUpgradeConfTable::Find(id)->handler;
    if (kind == "WorkerCountUpHandler")
        return LevelOf<TDWorkerCountConfTable>(id, level, map, &TDWorkerCountConf::count);
    if (kind == "BackpackUpHandler")
        return LevelOf<TDBackpackConfTable>(id, level, map, &TDBackpackConf::capacity);
    if (kind == "WorkerToolUpHandler")
        return LevelOf<TDWorkerToolConfTable>(id, level, map, &TDWorkerToolConf::damage);
    if (kind == "MoveSpdUpHandler")
        return LevelOf<TDMoveSpdConfTable>(id, level, map, &TDMoveSpdConf::speed);
    if (kind == "ProdSpdUpHandler")
        return LevelOf<TDProdSpdConfTable>(id, level, map, &TDProdSpdConf::efficiency);
    if (kind == "CoinIncomeUpHandler")
        return LevelOf<TDProdIncomeConfTable>(id, level, map, &TDProdIncomeConf::income);
    return LevelOf<TDItemPriceConfTable>(id, level, map, &TDItemPriceConf::id);
}
} // namespace

int Upgrades::level(int id) const
{
    const auto found = m_levels.find(id);
    return found == m_levels.end() ? 1 : found->second;
}

int Upgrades::maxLevel(int id) const
{
    int level = 1;
    while (Read(id, level + 1, m_map).price >= 0)
        ++level;
    return level;
}

double Upgrades::value(int id) const
{
    return Read(id, level(id), m_map).value;
}

std::int64_t Upgrades::nextPrice(int id) const
{
    return Read(id, level(id) + 1, m_map).price;
}

std::int64_t Upgrades::sellPrice(int item) const
{
    return TDItemPriceUpgradeConfTable::GetPriceByLevel(item, level(TDItemConfTable::Find(item)->sellUpgradeId));
}

void Upgrades::Raise(int id)
{
    if (isMax(id))
        return;
    m_levels[id] = level(id) + 1;
    m_experience += TDUpgradeConfTable::Find(id)->upgradeExp;
    for (const int bound : TDUpgradeConfTable::Find(id)->lstBindUpIds)
        Raise(bound);
}

void Upgrades::Lower(int id)
{
    m_levels[id] = level(id) - 1;
    for (const int bound : TDUpgradeConfTable::Find(id)->lstBindUpIds)
        Lower(bound);
}
} // namespace balance
