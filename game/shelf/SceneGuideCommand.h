#pragma once
#include "framework/core/EventSystem.h"
#include "game/ids/events/Guide.h"
#include "game/records/GuideProgress.h"
#include "game/tutorial/AbstractGuideCommand.h"

namespace game {
// A step of the tutorial that is done in the world, by whoever sends OnCheckSceneGuideStepFinish with its number. Lessons can
// name it after AddCommand("SceneGuideCommand", Ends::AtOnce, &SceneGuideCommand::OnStart).
class SceneGuideCommand : public AbstractGuideCommand {
public:
    void OnStart(int place)
    {
        constexpr int FIRST_LESSON = 1;
        if (stepID() < GuideProgress::GetGuideLastStep(FIRST_LESSON)) // older than what he has learnt there
            return FinishStep();
        Listen(Events::OnCheckSceneGuideStepFinish.For(place), this, [this] { FinishStep(); });
    }
};
} // namespace game
