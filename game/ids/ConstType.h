#pragma once

namespace game {
// The rows of the table "const" by their Key. The game uses only the first one, the sound of a closing dialog. The
// others aren't used yet: the sounds of buttons and the music come from AudioID.
// clang-format off
enum class ConstType {
    SOUND_DEFAULT_BUTTON, SOUND_MAINBGM, GAME_TIP_COST, SUPPLY_AD_REWARD_COINS, SOUND_GAIN_COIN, SOUND_CANCEL,
    DEFAULT_DAILY_COIN, DEFAULT_DAILY_DOUBLE, MAX
};
// clang-format on
} // namespace game
