#pragma once

namespace game {
void RegisterDataTypes();
} // namespace game
