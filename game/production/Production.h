#pragma once

namespace game {
void RegisterProductionTypes();
}
