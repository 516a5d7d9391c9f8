#pragma once
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "game/ids/events/Declare.h"

namespace game {
struct UnstackableItemData;
} // namespace game

// What everybody carries, and the purse.
namespace game::Events {
EVENT(OnPackItemStack, RoleId, ItemTypeEnum, std::int64_t); // pack; what was asked to come or go
// Pack; 1 for a piece that came, -1 for one that left: from which place, and for whom.
EVENT(OnPackItemAdd, RoleId, int, optional<int>, optional<Entity>, optional<UnstackableItemData>);
EVENT(OnPackMaxAdd, RoleId);
} // namespace game::Events
