#include "game/ui/PurseCounters.h"

#include "framework/core/EventSystem.h"
#include "game/core/Define.h"
#include "game/core/EventID.h"
#include "game/core/PackMgr.h"

namespace game {
void PurseCounters::OnCreate()
{
    Listen(EventID::OnPackItemStack, this, &PurseCounters::OnPackItemStack);
    for (const ItemTypeEnum type : {ItemTypeEnum::Coin, ItemTypeEnum::Gem, ItemTypeEnum::AdTicket})
        itemOf(type)->SetValue(PackMgr::S().GetPlayerPackItemCurrent(type));
}

Ref<GamingPropertyItem> PurseCounters::itemOf(ItemTypeEnum type) const
{
    switch (type) {
    case ItemTypeEnum::Coin: return m_ItemCoins;
    case ItemTypeEnum::Gem: return m_ItemGems;
    case ItemTypeEnum::AdTicket: return m_ItemTickets;
    default: return nullptr;
    }
}

void PurseCounters::OnPackItemStack(const Args& args) // pack, item type, count
{
    if (!args.isFor(Define::PLAYER_ROLE_ID, 3))
        return;
    const auto type = args.Enum<ItemTypeEnum>(1);
    if (const Ref<GamingPropertyItem> item = itemOf(type)) {
        item->SetValue(PackMgr::S().GetPlayerPackItemCurrent(type));
        item->DoAnim();
    }
}
} // namespace game
