#include "game/shelf/BuildingItemIncomeComponent.h"

#include "game/ids/EventID.h"
#include "game/records/PackMgr.h"
#include "game/signs/WorldNormalUIPanel.h"
#include "game/upgrades/MapEconomy.h"
#include "game/upgrades/UpgradeHandler.h"

namespace game {
constinit const Event<BuildingId, int> BuildingItemIncomeComponent::OnItemToWarehouse{EventID::OnItemToWarehouse};

void BuildingItemIncomeComponent::InitComponent(EntityMonoBase& owner)
{
    EntityComponent::InitComponent(owner);
    Listen(OnItemToWarehouse.For(m_BuildingID), this, &BuildingItemIncomeComponent::Pay);
}

void BuildingItemIncomeComponent::Pay() const
{
    const auto coins = std::int64_t(UpgradeValue(m_IncomId) / 2 * MapEconomy::ManagerRatio(m_BuildingID));
    if (!m_Owner || coins <= 0)
        return;
    PackMgr::S().AddWage(coins, "chop");
    if (m_TransRoot)
        WorldNormalUIPanel::ShowPropReward(m_TransRoot->position(), ItemTypeEnum::Coin, coins);
}
} // namespace game
