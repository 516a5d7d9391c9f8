#pragma once

namespace game {
void RegisterWorldTypes();
} // namespace game
