#pragma once
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "game/ids/events/Declare.h"

namespace game {
struct UnstackableItemData;
} // namespace game

// Packs, and the player's purse.
namespace game::Events {
EVENT(OnPackItemStack, RoleId, ItemTypeEnum, std::int64_t); // pack; the requested change
// Pack; 1 for an added piece, -1 for a removed one; its place in the pack, who receives it, and the piece.
EVENT(OnPackItemAdd, RoleId, int, optional<int>, optional<Entity>, optional<UnstackableItemData>);
EVENT(OnPackMaxAdd, RoleId);
} // namespace game::Events
