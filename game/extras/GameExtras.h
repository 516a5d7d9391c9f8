#pragma once

namespace game {
void RegisterGameExtrasTypes();
} // namespace game
