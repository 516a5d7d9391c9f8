#include "game/debug/LessonCheck.h"

#include <algorithm>
#include <map>
#include <ranges>
#include <set>

#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "framework/core/Helper.h"
#include "framework/core/Log.h"
#include "framework/ui/UIDataTable.h"
#include "game/tables/GuideTables.h"
#include "game/tutorial/FarmGuideMgr.h"
#include "game/tutorial/Guide.h"
#include "game/tutorial/GuideParser.h"

namespace game {
namespace {
using Steps = std::vector<const TDGuideStep*>; // of one lesson, in their order

// Splits a cell into its words and their parameters.
std::vector<std::vector<std::string>> ItemsOf(std::string_view cell)
{
    std::vector<std::vector<std::string>> items;
    for (const std::string& item : Helper::String2ListString(cell, ';')) {
        const std::size_t end = item.find(':');
        items.push_back({item.substr(0, end)});
        if (end != std::string::npos)
            std::ranges::copy(Helper::Split(std::string_view(item).substr(end + 1), ','),
                              std::back_inserter(items.back()));
    }
    return items;
}

// The widget in "UINodeFinder:GamingPanel,menus/m_BtnShop" must be part of the panel's template.
Ref<SceneObject> WidgetOf(const std::vector<std::string>& finder, const std::string& row)
{
    const UIData* const panel = UIDataTable::Get(UIDataTable::PanelName2UIID(finder.at(1)));
    const auto view = panel ? engine::Assets::Load<engine::Template>(panel->name) : nullptr;
    if (!view)
        Log::e("{0}: there is no panel {1}", row, finder[1]);
    if (!view || finder.size() < 3)
        return nullptr;
    const Ref<SceneObject> widget = view->original().Child(finder[2]);
    if (!widget)
        Log::e("{0}: {1} has no {2}", row, finder[1], finder[2]);
    return widget;
}

// A step that waits for a tap on something that isn't a button would never end.
void CheckWidgets(const TDGuideStep& step)
{
    const auto finders = ItemsOf(step.commonParam);
    for (std::size_t i = 0; i < finders.size(); ++i) {
        if (finders[i].size() < 2 || finders[i][0] != "UINodeFinder")
            continue;
        const Ref<SceneObject> widget = WidgetOf(finders[i], RowName(step));
        const std::vector<std::string> tap{"ButtonCommand", Format("#{0}", i)};
        if (widget && !widget->Find<engine::Button>() && std::ranges::count(ItemsOf(step.command), tap) > 0)
            Log::e("{0}: {1} isn't a button", RowName(step), widget->name());
    }
}

// A hint that counts coins ends with the step that starts when there are enough.
void CheckSavings(const TDGuideStep& step, const Steps& steps)
{
    for (const std::vector<std::string>& item : ItemsOf(step.command)) {
        const auto counts = [&item](std::size_t place) { return item.size() > place && item[place] != "0"; };
        if (item[0] != "GuideWordCommand" || !(counts(3) || counts(4)))
            continue;
        const std::string end = counts(4) ? "UpgradePayableTrigger:" + item[4] : "BuildingPayableTrigger:" + item[3];
        if (std::ranges::none_of(steps, [&end](const TDGuideStep* other) {
                return std::ranges::count(Helper::Split(other->trigger, ';'), end) > 0;
            }))
            Log::e("{0}: {1} counts coins, but no step of its guide starts with {2}", RowName(step), item[1], end);
    }
}

// Checks the commands of a step, and returns whether one of them can end it.
bool CheckCommands(const TDGuideStep& step)
{
    const Commands commands = ParseCommands(step.command, step.commonParam, RowName(step));
    bool mayEnd = false;
    for (const auto& command : commands) {
        const bool isUnanswered =
            command->word() == "EventTransceiverCommand" && !FarmGuideConfig::S().GetGuideInfosByStep(step.id);
        mayEnd |= command->ends() != StepEnds::Never && !isUnanswered;
        if (command->ends() == StepEnds::AtOnce && command != commands.back())
            Log::e("{0}: {1} may end the step at once, so it must be the last command", RowName(step), command->word());
    }
    return mayEnd;
}

// Each step must be ended by its own commands, or by a later step that doesn't wait for it.
void CheckEnds(const Steps& steps, const std::map<int, std::size_t>& places)
{
    std::vector<bool> mayEnd;
    for (const TDGuideStep* const step : steps)
        mayEnd.push_back(CheckCommands(*step));
    const auto waitsFor = [&](std::size_t later, std::size_t step) {
        while (later > step) {
            const auto required = places.find(steps[later]->requireStepId);
            if (required == places.end() || required->second >= later)
                return false;
            later = required->second;
        }
        return later == step;
    };
    for (std::size_t step = 0; step < steps.size(); ++step) {
        bool isEnded = mayEnd[step];
        for (std::size_t later = step + 1; later < steps.size(); ++later)
            isEnded |= mayEnd[later] && !waitsFor(later, step);
        if (!isEnded)
            Log::e("{0} never ends: {1}", RowName(*steps[step]), steps[step]->command);
    }
}

void CheckSteps(const Steps& steps)
{
    std::map<int, std::size_t> places;
    for (const TDGuideStep* const step : steps) {
        ParseTriggers(step->trigger, step->commonParam, RowName(*step)); // these log faulty cells themselves
        CheckWidgets(*step);
        CheckSavings(*step, steps);
        if (step->requireStepId > 0 && !places.contains(step->requireStepId))
            Log::e("{0} requires a step that doesn't come before it in its guide", RowName(*step));
        places.emplace(step->id, places.size());
    }
    CheckEnds(steps, places);
}
} // namespace

void CheckLessons()
{
    std::set<int> before{0};
    for (const TDGuide* const guide : TDGuideTable::dataList()) {
        const std::string row = RowName(*guide);
        ParseTriggers(guide->trigger, guide->commonParam, row);
        ParseTriggers(guide->jumpTrigger, guide->commonParam, row);
        if (!before.contains(guide->requireGuideId))
            Log::e("{0} requires a guide that doesn't come before it", row);
        before.insert(guide->id);

        const Steps steps = StepsOf(guide->id);
        if (steps.empty()) {
            Log::e("{0} has no steps", row);
            continue;
        }
        if (steps.back()->keyFrame)
            Log::e("{0}: its last step can't be a key frame", row);
        CheckSteps(steps);
    }
    for (const TDGuideStep* const step : TDGuideStepTable::dataList())
        if (!TDGuideTable::Find(step->guideID))
            Log::e("{0} belongs to a missing guide: {1}", RowName(*step), step->guideID);
}
} // namespace game
