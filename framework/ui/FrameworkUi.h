#pragma once

namespace game {
void RegisterFrameworkUiTypes();
} // namespace game
