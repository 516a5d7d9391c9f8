#pragma once
#include <optional>
#include <string>
#include <vector>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"
#include "game/ids/Ids.h"

namespace game {
class BuildingTrigger;

// A place that a lesson can lead to. Most targets depend on the player's progress: guideTarget names a search function
// in FarmGuideMgr.cpp, which may use guideBuilding. Without a name, guideTargetPos is the place.
struct FarmGuideStepInfo {
    int farmGuideId = 0;
    std::string guideTarget;
    BuildingId guideBuilding{};
    Vec3 guideTargetPos{0};
    Vec3 guideTargetOffset{0, 3, 0}; // of the arrow above it
    int guideStepId = 0;             // the step whose EventTransceiverCommand leads here and ends on arrival
    std::string tipsKey;             // text of GuideTalkPanel on the way; may be empty
    int tipsType = 0, tipsTitleType = 0, tipsOffset = 0;
    RECORD(FarmGuideStepInfo, farmGuideId, guideTarget, guideBuilding, guideTargetPos, guideTargetOffset, guideStepId,
           tipsKey, tipsType, tipsTitleType, tipsOffset)
};
struct FarmGuideConfig {
    std::vector<FarmGuideStepInfo> lstGuideStep;
    RECORD(FarmGuideConfig, lstGuideStep)

    static const FarmGuideConfig& S();                                 // loaded on first use
    const FarmGuideStepInfo* GetGuideInfosById(int farmGuideId) const; // null if there is none
    const FarmGuideStepInfo* GetGuideInfosByStep(int step) const;      // the same
};

// Leads the player to a place of "FarmGuideConfig": one arrow hovers over it, another at the player's feet points there
// until arrival, and a line on the ground shows the way.
class FarmGuideMgr : public TMonoSingleton<FarmGuideMgr> {
    COMPONENT(FarmGuideMgr, Component)
public:
    void Init();
    void StartScenenGuide(int farmGuideId);
    void EndScenenGuide(int farmGuideId); // no-op if it leads elsewhere by now
    void HideAllArrow();

    // Shows a text with speaker, title and vertical offset. Returns an id for HideTips, which ignores all but the
    // latest.
    int ShowTips(const std::string& text, int type, int titleType, float offset);
    void HideTips(int tips);
    bool isTalking() const; // also true if other code has opened the panel
protected:
    void OnFrame(float seconds) override;
    void OnLateFrame(float seconds) override; // after the player has moved
private:
    void Begin(const FarmGuideStepInfo& place);
    void UpdateTarget();

    Ref<SceneObject> m_GoArrowMan, m_GoArrowGuidePos;
    const FarmGuideStepInfo* m_CurGuideInfo = nullptr;
    std::optional<Vec3> m_Target;         // absent: there is no such place at the moment
    Ref<BuildingTrigger> m_zone;          // the target's zone, if it has one
    float m_age = 0;                      // seconds since the target was looked up
    int m_TipsIndex = 0, m_CurTipsID = 0; // the latest id, and that of the current place
    int m_tipsFrame = -2;                 // frame of the latest ShowTips
};
} // namespace game
