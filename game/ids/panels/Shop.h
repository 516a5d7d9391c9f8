#pragma once
#include <map>
#include <vector>

#include "engine/assets/Sprite.h"
#include "game/ids/Ids.h"
#include "game/ids/panels/Declare.h"

namespace game {
enum class ShopTab { Vip, Exchange, Purchase };

struct Gain { // one kind of goods that the player got
    Asset<engine::Sprite> icon;
    std::string count;
};

struct ManagerDraw { // the managers that a boat has brought
    std::map<BuildingId, int> tickets;
    std::vector<BuildingId> before; // managers hired before
    std::int64_t coins = 0;
    std::vector<Asset<engine::Sprite>> boat; // its pictures before and after the managers disembark
};
} // namespace game

// Purchases, and their rewards.
namespace game::Panels {
PANEL(ShopPanel, std::optional<ShopTab>);
PANEL(ShopRewardPanel, std::vector<Gain>);
PANEL(ShopMgrRewardPanel, ManagerDraw);
PANEL(NoAdsPanel);
} // namespace game::Panels
