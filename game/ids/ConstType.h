#pragma once

namespace game {
// The rows of the table "const" that the game reads, by their Key.
// clang-format off
enum class ConstType {
    SOUND_DEFAULT_BUTTON, SOUND_MAINBGM, GAME_TIP_COST, SUPPLY_AD_REWARD_COINS, SOUND_GAIN_COIN, SOUND_CANCEL,
    DEFAULT_DAILY_COIN, DEFAULT_DAILY_DOUBLE, MAX
};
// clang-format on
} // namespace game
