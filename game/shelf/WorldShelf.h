#pragma once

namespace game {
void RegisterWorldShelfTypes();
} // namespace game
