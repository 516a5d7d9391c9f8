#pragma once

namespace game {
void RegisterGuidanceTypes();
}
