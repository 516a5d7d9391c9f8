#pragma once
#include "game/ids/Names.h"

namespace game {
bool isUnused(EventID event); // not sent yet
} // namespace game
