#pragma once
#include "framework/core/EventSystem.h"
#include "game/ids/events/Guide.h"
#include "game/records/GuideProgress.h"
#include "game/tutorial/AbstractGuideCommand.h"

namespace game {
// A tutorial step that is completed in the world, by sending OnCheckSceneGuideStepFinish with its number. To use it in
// lessons, register it with AddCommand("SceneGuideCommand", StepEnds::AtOnce, &SceneGuideCommand::OnStart).
class SceneGuideCommand : public AbstractGuideCommand {
public:
    void OnStart(int place)
    {
        constexpr int FIRST_LESSON = 1;
        if (stepID() < GuideProgress::GetGuideLastStep(FIRST_LESSON)) // the player has already completed this step
            return FinishStep();
        Listen(Events::OnCheckSceneGuideStepFinish.For(place), this, [this] { FinishStep(); });
    }
};
} // namespace game
