#pragma once
#include <memory>
#include <vector>

#include "framework/core/Singleton.h"
#include "game/records/GuideProgress.h"

namespace game {
class Guide;
struct TDGuide;

// Runs the tutorial, which stands in the tables "guide" and "guide_step". It notes the finished guides, and the last key
// frame of each other one.
class GuideMgr : public TSingleton<GuideMgr>, public GuideProgress {
public:
    GuideMgr();
    ~GuideMgr() override;

    static void SaveKeyStep(int guide, int step);
    static bool GuideIsFinish(); // the last lesson of all

    // Before the world stands: whoever has built without a tutorial keeps all that lessons would open.
    static void WelcomeBack();
    void StartGuideTrack(); // once, when the player sees the world
    void FinishGuide(Guide& guide);
private:
    void ReCheckUnTrackGuide();

    std::vector<std::unique_ptr<Guide>> m_TrackingGuideList; // begun, or waiting for their triggers
    std::vector<const TDGuide*> m_UnTrackingGuide;           // waiting for another guide
};
} // namespace game
