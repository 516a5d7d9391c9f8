#pragma once
#include <memory>
#include <vector>

#include "framework/core/Singleton.h"
#include "game/records/GuideProgress.h"

namespace game {
class Guide;
struct TDGuide;

// Runs the tutorial from the tables "guide" and "guide_step". It records the finished guides, and the last key frame of
// each unfinished one.
class GuideMgr : public TSingleton<GuideMgr>, public GuideProgress {
public:
    GuideMgr();
    ~GuideMgr() override;

    static void SaveKeyStep(int guide, int step);
    static bool GuideIsFinish(); // the very last lesson

    // Call before the world is loaded. Players who have already built without the tutorial get everything that lessons
    // unlock.
    static void SkipTutorialOfOldSaves();
    void StartGuideTrack(); // call once, when the world is visible
    void FinishGuide(Guide& guide);
private:
    void ReCheckUnTrackGuide();

    std::vector<std::unique_ptr<Guide>> m_TrackingGuideList; // active, or waiting for their triggers
    std::vector<const TDGuide*> m_UnTrackingGuide;           // waiting for another guide
};
} // namespace game
