#pragma once

namespace game {
void RegisterBattleTypes();
} // namespace game
