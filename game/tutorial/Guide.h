#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "game/tables/GuideTables.h"
#include "game/tutorial/GuideCells.h"

namespace game {
class Guide;

// How messages name a row.
inline std::string RowName(const TDGuide& row) { return Format("guide {0}", row.id); }
inline std::string RowName(const TDGuideStep& row) { return Format("guide_step {0}", row.id); }

// Follows its triggers, and tells when all of them are ready and when no longer.
class GuideTriggerHandler : public Object {
public:
    bool hasTriggers() { return !triggers().empty(); } // that the game knows
    void StartTrack();                                 // or looks at them anew
    void StopTrack();
protected:
    virtual Triggers GetTriggerArray() const = 0;
    virtual void OnAllTriggerEvent(bool areReady) = 0;
private:
    Triggers& triggers();
    void CheckAllTriggerState();

    Triggers m_Trigger;
    bool m_IsTracking = false;
};

// Begins when its triggers are ready, and pauses when they no longer are. One of its commands ends it.
class GuideStep : public GuideTriggerHandler {
public:
    GuideStep(const TDGuideStep& row, Guide& guide) : m_row(row), m_Guide(guide) {}
    int stepID() const { return m_row.id; }
    int requireStepId() const { return m_row.requireStepId; }
    void OnCommandFinish();
    void Finish();
protected:
    Triggers GetTriggerArray() const override { return TriggersFrom(m_row.trigger, m_row.commonParam, RowName(m_row)); }
    void OnAllTriggerEvent(bool areReady) override;
private:
    void ActiveSelf();
    void FinishCommands(bool forceClean);
    void Report(bool isFinished) const; // to analytics

    const TDGuideStep& m_row;
    Ref<Guide> m_Guide;
    Commands m_Commands;
    bool m_IsActive = false;
};

// A lesson: once begun, it goes on whatever its own triggers say. All steps whose required one is finished wait side by
// side; the one that ends ends all before it, too. So a hint and its goal are two steps, and who runs ahead is never held
// back.
class Guide : public GuideTriggerHandler {
public:
    explicit Guide(const TDGuide& row) : m_row(row) {}
    int guideID() const { return m_row.id; }
    bool isActive() const { return m_IsActive; }
    bool CheckNeedJump() const; // nothing to learn here any more
    void OnStepFinish(int step);
protected:
    Triggers GetTriggerArray() const override { return TriggersFrom(m_row.trigger, m_row.commonParam, RowName(m_row)); }
    void OnAllTriggerEvent(bool areReady) override;
private:
    void ActiveSelf();
    void TrackNextStep();
    std::optional<int> PlaceToCome(int step) const; // among m_GuideSteps; absent for who is finished
    void ClearSelf();

    const TDGuide& m_row;
    std::vector<std::unique_ptr<GuideStep>> m_GuideSteps; // those after the last key frame
    int m_finished = 0;                                   // of these
    bool m_IsActive = false;
};
} // namespace game
