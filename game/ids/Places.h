#pragma once

namespace game {
// Buildings that rules speak of by name. Their numbers are those of the tables and of the worlds.
namespace Place {
constexpr int LOG_STORE = 101, ROCK_STORE = 201, PEELING_MILL = 1001, BLOCK_WORKS = 2001, FOREST_QUAY = 10001;
}

// What waits until the tutorial has come to it. GuideProgress knows which lesson that is.
enum class Feature {
    BoatSells, // the first boat buys, and is seen
    SpeedBoost,
    StoreUpgrades,
    LevelGift, // waits for an advert or gems only from then on
    CoinSounds,
    FactoryUpgrades,
    GiftBox,
    Offers,     // double pay, free gems, the exchange of the shop, managers
    Everything, // the time away is paid, prices rise, town, tasks and daily gifts
};
} // namespace game
