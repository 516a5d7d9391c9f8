#pragma once
#include "game/ids/Feature.h"

namespace game {
// How far the player has come in the tutorial.
class GuideProgress {
public:
    // Parts of the game wait until the tutorial has come to them. Without a tutorial they don't.
    static bool isOpen(Feature feature);
    static bool IsGuideFinish(int guide);
    static void FinishGuide(int guide);
    static void FinishLessons();            // all that open parts of the game
    static int GetGuideLastStep(int guide); // where it goes on: behind this step
    static void SetGuideLastStep(int guide, int step);
    static bool isTutorialOn();
};
} // namespace game
