#pragma once
#include <cstdint>

namespace game {
// Parts of the game that begin with it, in the order in which they do. Each puts its own beginning in its place, with
// the registration of its folder; what isn't there is left out.
// clang-format off
enum class StartStep : std::uint8_t {
    Services, AdServices,                                                   // with the program; when all is loaded
    Purchases, WorldSigns,                                                  // before anything stands that needs them
    Battle,                                                                 // before the world is loaded
    GuideArrows,                                                            // with the player
    Paths,                                                                  // the map stands: where can one walk?
    Hometown, Employees, Vehicles, Bonus, Tasks, NewArrows, Promotions,     // when the world stands
    OfflineReward, Reports,                                                 // when it has moved for the first time
    Ads, Guide,                                                             // the second one once the logo has gone
    Count
};
// clang-format on

struct StartSteps {
    static void Set(StartStep step, void (*work)());
    static void Run(StartStep step); // what it throws is logged, and the others still begin
};
} // namespace game
