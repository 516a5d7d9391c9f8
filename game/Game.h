#pragma once

namespace game {
void StartGame(); // once, before the first frame
}
