#pragma once
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "game/ids/events/Declare.h"

// The tutorial.
namespace game::Events {
// Step: somebody in the world shows its way.
EVENT(OnGuideCommandStart, int);
EVENT(OnGuideCommandEnd, optional<int>); // step, when one was asked for
EVENT(OnGuideChopDown);
EVENT(OnGuideObjToWareHouse, ItemTypeEnum);
EVENT(OnGuideBoatCome);                 // the tutorial calls a boat
EVENT(OnGuideBoatNum, BuildingId, int); // pieces aboard
EVENT(OnGuideGetBoatMoney);
EVENT(OnClickGuideBtn);
// A button without a fixed place, such as one in a list: the tutorial lights it, or waits for its tap.
EVENT(OnSetHighlightUI, Ref<SceneObject>);
EVENT(OnSetGuideButton, Ref<SceneObject>);
// What ends a step outside of panels, for little games and steps in the world: nobody sends these yet.
EVENT(OnCheckFarmGuideStepFinish, int, ItemTypeEnum); // which kind of goal, what was won
EVENT(OnCheckSceneGuideStepFinish, int);              // which step
} // namespace game::Events
