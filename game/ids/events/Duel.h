#pragma once
#include "game/ids/events/Declare.h"

// The duel.
namespace game::Events {
EVENT(OnBattleEntranceCanShow);
EVENT(OnBattleStartCanShow);
EVENT(OnBattleStartConfirm);
EVENT(OnBattleRoleLoaded);          // one of the two stands there
EVENT(OnBattleChopHit, int);        // who has struck: 0 the player, 1 his rival
EVENT(OnBattleRoleActioned, int);   // whose turn is over
EVENT(OnClickBattleEquipItem, int); // which part of the gear
EVENT(OnBattlePlayerLvlUp);
EVENT(OnBattleRankUpdate);
EVENT(OnBattleChestCountUpdate, int); // how many were won
EVENT(OnBattleChestTokenUpdate);
// Stars and tokens for the old piece.
EVENT(OnBattleEquipChanged, int, int);
EVENT(OnBattleEquipDestroyed, int, int); // the same
} // namespace game::Events
