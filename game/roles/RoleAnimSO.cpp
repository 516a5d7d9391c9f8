#include "game/roles/RoleAnimSO.h"

#include "framework/core/RandomHelper.h"

namespace game {
const Asset<engine::Clip>& RoleAnimSO::AnyOf(const std::vector<Asset<engine::Clip>>& clips) { return PickOne(clips); }
} // namespace game
