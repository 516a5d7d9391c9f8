#pragma once
#include "game/ids/events/Declare.h"

// The duel.
namespace game::Events {
EVENT(OnBattleEntranceCanShow);
EVENT(OnBattleStartCanShow);
EVENT(OnBattleStartConfirm);
EVENT(OnBattlePlayerLvlUp);
EVENT(OnBattleRankUpdate);
EVENT(OnBattleChestCountUpdate, int); // how many were won
EVENT(OnBattleChestTokenUpdate);
// Stars and tokens for the old piece.
EVENT(OnBattleEquipChanged, int, int);
EVENT(OnBattleEquipDestroyed, int, int); // likewise
} // namespace game::Events
