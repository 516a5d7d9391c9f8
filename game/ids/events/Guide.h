#pragma once
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "game/ids/events/Declare.h"

// The tutorial.
namespace game::Events {
EVENT(OnGuideCommandStart, int);         // step that waits for other code
EVENT(OnGuideCommandEnd, optional<int>); // step that other code has completed, if any
EVENT(OnGuideChopDown);
EVENT(OnGuideObjToWareHouse, ItemTypeEnum);
EVENT(OnGuideBoatCome);                 // the tutorial calls a boat
EVENT(OnGuideBoatNum, BuildingId, int); // pieces aboard
EVENT(OnGuideGetBoatMoney);
EVENT(OnClickGuideBtn);
// A button without a fixed place, such as one in a list: the tutorial highlights it, or waits for a tap on it.
EVENT(OnSetHighlightUI, Ref<SceneObject>);
EVENT(OnSetGuideButton, Ref<SceneObject>);
// These end a step outside of panels, for mini-games and steps in the world. They aren't sent yet.
EVENT(OnCheckFarmGuideStepFinish, int, ItemTypeEnum); // kind of goal, item won
EVENT(OnCheckSceneGuideStepFinish, int);              // step
} // namespace game::Events
