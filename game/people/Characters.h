#pragma once

namespace game {
void RegisterCharacterTypes();
} // namespace game
