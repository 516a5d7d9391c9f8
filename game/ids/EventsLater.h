#pragma once
#include "game/ids/Names.h"

namespace game {
bool isLater(EventID event); // never sent yet
} // namespace game
