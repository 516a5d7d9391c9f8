#include "game/characters/RoleAnimSO.h"

#include "framework/core/RandomHelper.h"

namespace game {
const Asset<engine::Clip>& RoleAnimSO::idleClip() const
{
    return idleClips.at(std::size_t(RandomHelper::Range(0, int(idleClips.size()))));
}
} // namespace game
