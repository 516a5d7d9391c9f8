#pragma once

namespace game {
struct GuideMissionData;

// Older saves have other goals: one for each building and for each level of an upgrade, 30 duels, and a few actions.
namespace FormerGoals {
// How many of them were reached but not paid. `reached` is the number of buildings, levels and duels.
int CountUnpaid(const GuideMissionData& records, int reached);
} // namespace FormerGoals
} // namespace game
