#pragma once

namespace game {
// What waits until the tutorial has come to it. GuideProgress knows which lesson that is.
enum class Feature {
    BoatSells, // the first boat buys, and is seen
    SpeedBoost,
    StoreUpgrades,
    CoinSounds,
    FactoryUpgrades,
    GiftBox,
    Offers,     // double pay, free gems, the exchange of the shop, managers
    Everything, // the time away is paid, prices rise, town, tasks and daily gifts
    Duel,       // somebody has asked the player for one
};
} // namespace game
