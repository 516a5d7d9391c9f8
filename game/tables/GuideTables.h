#pragma once
#include <string>
#include <vector>

#include "framework/data/Table.h"

namespace game {
// A lesson of the tutorial. Its triggers decide when it begins; game/tutorial/GuideParser.h explains their syntax.
struct TDGuide {
    static constexpr std::string_view FILE = "guide";
    int id = 0;
    std::string trigger;     // empty: the lesson counts as finished
    std::string commonParam; // shared by the other cells
    std::string jumpTrigger; // skips the lesson if all are ready
    int requireGuideId = 0;
    ROW(TDGuide, id, trigger, commonParam, jumpTrigger, requireGuideId)
};
using TDGuideTable = Table<TDGuide>;

// The steps of a lesson run in table order, regardless of their ids: finishing one finishes all before it. Saves store
// the id of the last key frame.
struct TDGuideStep {
    static constexpr std::string_view FILE = "guide_step";
    int id = 0, guideID = 0;
    int requireStepId = 0;
    std::string trigger, command, commonParam;
    bool keyFrame = false; // after a restart, the lesson continues behind this step
    ROW(TDGuideStep, id, guideID, requireStepId, trigger, command, commonParam, keyFrame)
};
using TDGuideStepTable = Table<TDGuideStep>;

inline std::vector<const TDGuideStep*> StepsOf(int guide)
{
    std::vector<const TDGuideStep*> steps;
    for (const TDGuideStep* const step : TDGuideStepTable::dataList())
        if (step->guideID == guide)
            steps.push_back(step);
    return steps;
}
} // namespace game
