#pragma once

namespace game {
void RegisterGameCoreTypes();
} // namespace game
