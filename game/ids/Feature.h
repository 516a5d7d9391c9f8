#pragma once

namespace game {
// Features that the tutorial unlocks. GuideProgress knows the lesson for each.
enum class Feature {
    BoatSells, // the first boat is visible and buys goods
    SpeedBoost,
    StoreUpgrades,
    CoinSounds,
    FactoryUpgrades,
    GiftBox,
    Offers,     // double pay, free gems, the shop's exchange, managers
    Everything, // offline earnings, rising prices, the town, tasks and daily gifts
};
} // namespace game
