#pragma once
#include <memory>
#include <vector>

#include "framework/core/Singleton.h"

namespace game {
class Guide;
struct TDGuide;

// Runs the tutorial, which stands in the tables "guide" and "guide_step". It remembers the finished guides, and the last
// key frame of each other one.
class GuideMgr : public TSingleton<GuideMgr> {
public:
    GuideMgr();
    ~GuideMgr() override;

    // Parts of the game wait until the tutorial has come to them. Without a tutorial they don't.
    static bool IsGuideFinish(int guide);
    static int GetGuideLastStep(int guide); // where it goes on: behind this step
    static void SaveKeyStep(int guide, int step);

    void StartGuideTrack(); // once, when the player sees the world
    void FinishGuide(Guide& guide);
private:
    void ReCheckUnTrackGuide();

    std::vector<std::unique_ptr<Guide>> m_TrackingGuideList; // begun, or waiting for their triggers
    std::vector<const TDGuide*> m_UnTrackingGuide;           // waiting for another guide
};
} // namespace game
