#pragma once
#include "game/ids/Ids.h"
#include "game/ids/events/Declare.h"

// Goals, tasks and levels.
namespace game::Events {
EVENT(OnUpdateMissionVal, int); // goal; 0 for all
EVENT(OnUpdateMissionId, int);  // goal whose reward has been paid
EVENT(OnTaskHandled, int);      // task
EVENT(OnTaskRewarded, int);     // task
EVENT(OnTaskCanReward, bool);
EVENT(OnProcessUpdate);
// Enough upgrades have been bought to open it.
EVENT(OnUnlockProcessItem, BuildingId);
EVENT(OnMapExpUpdated);
EVENT(OnAddLevel);
EVENT(OnUpdateLevelProcess);
} // namespace game::Events
