#pragma once

namespace game {
void RegisterServiceTypes();
} // namespace game
