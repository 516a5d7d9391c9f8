#pragma once

namespace game {
void RegisterGameUiTypes();
} // namespace game
