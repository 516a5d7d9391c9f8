#pragma once
#include "game/ids/Names.h"

namespace game {
bool isLater(EventID event); // nobody sends it yet
} // namespace game
