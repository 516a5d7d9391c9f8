#pragma once

namespace game {
void RegisterGuestTypes();
} // namespace game
