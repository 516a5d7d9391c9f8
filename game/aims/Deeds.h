#pragma once

namespace game {
struct TDGuideMission;

// Goals that cost nothing: their row names the event that counts. These know where it happens, and whether it can now.
namespace Deeds {
bool isPossible(const TDGuideMission& goal);
void LeadTo(const TDGuideMission& goal);
} // namespace Deeds
} // namespace game
