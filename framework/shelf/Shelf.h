#pragma once

namespace game {
void RegisterShelfTypes();
} // namespace game
