#pragma once
#include "framework/core/EventSystem.h"
#include "game/ids/events/Guide.h"
#include "game/records/GuideProgress.h"
#include "game/tutorial/AbstractGuideCommand.h"

namespace game {
// A step of the tutorial that is done in the world, by whoever sends OnCheckSceneGuideStepFinish with its number. Lessons can
// name it after AddCommand<SceneGuideCommand>({"SceneGuideCommand", "whole", Ends::Later}).
class SceneGuideCommand : public AbstractGuideCommand {
protected:
    void OnStart() override
    {
        constexpr int FIRST_LESSON = 1;
        if (stepID() < GuideProgress::GetGuideLastStep(FIRST_LESSON)) // older than what he has learnt there
            return FinishStep();
        Listen(Events::OnCheckSceneGuideStepFinish.For(param().Int(0)), this, [this] { FinishStep(); });
    }
};
} // namespace game
