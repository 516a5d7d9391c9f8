#pragma once
#include <array>
#include <string_view>

#include "game/records/BattleData.h"
#include "game/records/GameData.h"
#include "game/records/HometownData.h"
#include "game/records/WorldData.h"

namespace game {
// The four documents that a save consists of.
inline std::array<std::string_view, 4> SavedDocuments()
{
    return {ClassName<GameData>(), ClassName<WorldData>(), ClassName<HometownData>(), ClassName<BattleData>()};
}
} // namespace game
