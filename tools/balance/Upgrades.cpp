#include "tools/balance/Upgrades.h"

#include "game/tables/ItemTables.h"
#include "game/tables/UpgradeTables.h"

namespace balance {
using namespace game;

Upgrades::Upgrades(int mapIndex) : m_map(mapIndex)
{
    for (const TDUpgradeConf* upgrade : TDUpgradeConfTable::dataList())
        m_upgrades[upgrade->id].steps = LevelsOf(*upgrade, mapIndex);
}

int Upgrades::level(UpgradeId id) const { return m_upgrades.at(id).level; }

double Upgrades::value(UpgradeId id) const
{
    const Upgrade& upgrade = m_upgrades.at(id);
    return upgrade.steps[std::size_t(upgrade.level) - 1].value;
}

std::int64_t Upgrades::nextPrice(UpgradeId id) const
{
    return isMax(id) ? -1 : m_upgrades.at(id).steps[std::size_t(level(id))].cost;
}

std::int64_t Upgrades::sellPrice(ItemTypeEnum item) const
{
    return TDItemPriceUpgradeConfTable::GetPriceByLevel(item, level(TDItemConfTable::Find(item)->sellUpgradeId));
}

void Upgrades::Copy(const PlayableIsland& other)
{
    for (const TDUpgradeConf* upgrade : TDUpgradeConfTable::dataList())
        m_upgrades.at(upgrade->id).level = other.level(upgrade->id);
    m_experience = other.experience();
    ++m_changes;
}

void Upgrades::Raise(UpgradeId id)
{
    if (isMax(id))
        return;
    ++m_upgrades.at(id).level;
    ++m_changes;
    m_experience += TDUpgradeConfTable::Find(id)->upgradeExp;
    for (const UpgradeId bound : TDUpgradeConfTable::Find(id)->lstBindUpIds)
        Raise(bound);
}

void Upgrades::Lower(UpgradeId id)
{
    --m_upgrades.at(id).level;
    ++m_changes;
    for (const UpgradeId bound : TDUpgradeConfTable::Find(id)->lstBindUpIds)
        Lower(bound);
}
} // namespace balance
