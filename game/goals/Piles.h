#pragma once
#include "game/ids/Ids.h"

namespace game {
// Goods piled up at a workshop or store.
struct Pile {
    int in = 0, out = 0;    // waiting for its machine, and ready to be taken
    bool isFetched = false; // by trucks, which pay more when the workshop is faster
};
Pile PileAt(BuildingId building); // on the current island
} // namespace game
