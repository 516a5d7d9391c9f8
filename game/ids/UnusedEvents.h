#pragma once
#include "game/ids/Names.h"

namespace game {
bool isUnused(EventID event); // never sent yet
} // namespace game
