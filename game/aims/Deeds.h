#pragma once
#include "game/ids/EventID.h"

namespace engine {
class Args;
}

namespace game {
struct TDGuideMission;

// Goals that cost nothing: their row names the event that counts. These know where it happens, and whether it can now.
namespace Deeds {
bool isPossible(const TDGuideMission& goal);
bool isDone(EventID happened, const engine::Args& told);
void LeadTo(const TDGuideMission& goal);
} // namespace Deeds
} // namespace game
