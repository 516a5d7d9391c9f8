#pragma once
#include "game/ids/Feature.h"

namespace game {
// The player's progress in the tutorial.
class GuideProgress {
public:
    // Features stay locked until the tutorial reaches them. Without a tutorial, all are open.
    static bool isOpen(Feature feature);
    static bool IsGuideFinish(int guide);
    static void FinishGuide(int guide);
    static void FinishLessons();            // all lessons that unlock features
    static int GetGuideLastStep(int guide); // the lesson resumes after this step
    static void SetGuideLastStep(int guide, int step);
    static bool isTutorialOn();
};
} // namespace game
