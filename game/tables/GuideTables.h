#pragma once
#include <string>
#include <vector>

#include "framework/data/Table.h"

namespace game {
// One lesson of the tutorial. Its triggers say when it begins; see game/tutorial/GuideCells.h for how they are written.
struct TDGuide {
    static constexpr std::string_view FILE = "guide";
    int id = 0;
    std::string trigger;     // none: it counts as finished
    std::string commonParam; // for the other cells
    std::string jumpTrigger; // all ready: it is left out
    int requireGuideId = 0;
    ROW(TDGuide, id, trigger, commonParam, jumpTrigger, requireGuideId)
};
using TDGuideTable = Table<TDGuide>;

// The steps of a guide follow each other as in the table, whatever their ids: who ends one has ended all before it. A player's
// save knows the last key frame by its id.
struct TDGuideStep {
    static constexpr std::string_view FILE = "guide_step";
    int id = 0, guideID = 0;
    int requireStepId = 0;
    std::string trigger, command, commonParam;
    bool keyFrame = false; // after a restart the guide goes on behind it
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
