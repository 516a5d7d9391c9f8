#pragma once

namespace game {
// The rows of the table "const" by their Key. The game reads the first one, which is heard when a dialog closes; the others
// wait for somebody who asks for them: buttons and music go by AudioID.
// clang-format off
enum class ConstType {
    SOUND_DEFAULT_BUTTON, SOUND_MAINBGM, GAME_TIP_COST, SUPPLY_AD_REWARD_COINS, SOUND_GAIN_COIN, SOUND_CANCEL,
    DEFAULT_DAILY_COIN, DEFAULT_DAILY_DOUBLE, MAX
};
// clang-format on
} // namespace game
