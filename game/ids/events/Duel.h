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
EVENT(OnBattleEquipChanged, int, int);   // stars and tokens for the old piece
EVENT(OnBattleEquipDestroyed, int, int); // likewise
} // namespace game::Events
