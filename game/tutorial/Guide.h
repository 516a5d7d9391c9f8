#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "game/tables/GuideTables.h"
#include "game/tutorial/GuideParser.h"

namespace game {
class Guide;

// Names of rows in log messages.
inline std::string RowName(const TDGuide& row) { return Format("guide {0}", row.id); }
inline std::string RowName(const TDGuideStep& row) { return Format("guide_step {0}", row.id); }

// Tracks its triggers, and reports when all of them are ready and when they no longer are.
class GuideTriggerHandler : public Object {
public:
    bool hasTriggers() { return !triggers().empty(); } // unknown ones don't count
    void StartTrack();                                 // checks them again if it is already tracking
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

// A step starts when its triggers are ready, and pauses when they no longer are. One of its commands ends it.
class GuideStep : public GuideTriggerHandler {
public:
    GuideStep(const TDGuideStep& row, Guide& guide) : m_row(row), m_Guide(guide) {}
    int stepID() const { return m_row.id; }
    int requireStepId() const { return m_row.requireStepId; }
    void OnCommandFinish();
    void Finish();
protected:
    Triggers GetTriggerArray() const override
    {
        return ParseTriggers(m_row.trigger, m_row.commonParam, RowName(m_row));
    }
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

// A lesson. Once started, it ignores its own triggers. All steps whose required step is finished are tracked in
// parallel, and finishing one also finishes all before it. That allows a hint and its goal to be two steps, and never
// holds back a player who is ahead of the lesson.
class Guide : public GuideTriggerHandler {
public:
    explicit Guide(const TDGuide& row) : m_row(row) {}
    int guideID() const { return m_row.id; }
    bool isActive() const { return m_IsActive; }
    bool CheckNeedJump() const; // the lesson is no longer needed
    void OnStepFinish(int step);
protected:
    Triggers GetTriggerArray() const override
    {
        return ParseTriggers(m_row.trigger, m_row.commonParam, RowName(m_row));
    }
    void OnAllTriggerEvent(bool areReady) override;
private:
    void ActiveSelf();
    void TrackNextStep();
    std::optional<int> unfinishedIndex(int step) const; // index in m_GuideSteps; absent for finished steps
    void ClearSelf();

    const TDGuide& m_row;
    std::vector<std::unique_ptr<GuideStep>> m_GuideSteps; // those after the last key frame
    int m_finished = 0;                                   // how many of them are finished
    bool m_IsActive = false;
};
} // namespace game
