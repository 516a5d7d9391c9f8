#pragma once
#include "game/core/records/ItemTypeEnum.h"
#include "game/ui/GamingPropertyItem.h"

namespace game {
// What the player owns, at the head of a page. It follows his purse by itself.
class PurseCounters : public Component {
    COMPONENT(PurseCounters, Component, m_ItemCoins, m_ItemGems, m_ItemTickets)
public:
    Ref<GamingPropertyItem> itemOf(ItemTypeEnum type) const; // absent for what has no counter here
protected:
    void OnCreate() override;
private:
    void OnPackItemStack(const Args& args);

    Ref<GamingPropertyItem> m_ItemCoins, m_ItemGems, m_ItemTickets;
};
} // namespace game
