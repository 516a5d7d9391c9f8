#pragma once

namespace game {
void RegisterCoreTypes();
} // namespace game
