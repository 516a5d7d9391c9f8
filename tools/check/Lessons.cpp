#include "tools/check/Lessons.h"

#include <algorithm>
#include <map>
#include <ranges>
#include <set>

#include "engine/scene/Template.h"
#include "framework/core/Helper.h"
#include "framework/core/Log.h"
#include "framework/ui/UIDataTable.h"
#include "game/tables/GuideTables.h"
#include "game/tutorial/GuideCells.h"
#include "game/tutorial/GuideWords.h"

using namespace game;

namespace {
struct Item {
    const GuideWord* word;
    std::vector<std::string> params;
};

std::vector<Item> ItemsOf(std::string_view cell) // those that the game knows
{
    std::vector<Item> items;
    for (const std::string& text : Helper::String2ListString(cell, ';')) {
        const std::vector<std::string> parts = Helper::Split(text, ':');
        if (const GuideWord* const word = GuideWord::Find(parts[0]))
            items.push_back({word, Helper::String2ListString(parts.size() > 1 ? parts[1] : "", ',')});
    }
    return items;
}

// What leads to a goal ends its step only when it knows when that is reached.
bool mayEnd(const Item& item)
{
    const bool isEndless = item.word->takes.starts_with("goal") && item.params.size() <= 2;
    return item.word->ends != Ends::Never && !isEndless;
}

// "UINodeFinder:GamingPanel,menus/m_BtnShop" must be there as soon as the panel is.
void CheckWidgets(std::string_view where, std::string_view commonParam)
{
    for (const std::string& entry : Helper::String2ListString(commonParam, ';')) {
        const std::vector<std::string> parts = Helper::Split(entry, ':');
        if (parts.size() < 2 || parts[0] != "UINodeFinder")
            continue;
        const std::vector<std::string> names = Helper::Split(parts[1], ',');
        const UIData* const panel = UIDataTable::Get(UIDataTable::PanelName2UIID(names[0]));
        const auto view = panel ? engine::Assets::Load<engine::Template>(panel->name) : nullptr;
        if (!view)
            Log::e("{0}: there is no panel {1}", where, names[0]);
        else if (names.size() > 1 && !view->original().Child(names[1]))
            Log::e("{0}: {1} has no {2}", where, names[0], names[1]);
    }
}

// A hint that counts coins is ended by the step that begins when there are enough.
void CheckSavings(const TDGuideStep& step, const Item& item, const std::vector<const TDGuideStep*>& steps)
{
    const auto counts = [&item](std::size_t place) { return item.params.size() > place && item.params[place] != "0"; };
    const std::string end = counts(3)   ? "UpgradePayableTrigger:" + item.params[3]
                            : counts(2) ? "BuildingPayableTrigger:" + item.params[2]
                                        : "";
    const auto isEnd = [&end](const TDGuideStep* other) {
        return std::ranges::count(Helper::Split(other->trigger, ';'), end) > 0;
    };
    if (!end.empty() && std::ranges::none_of(steps, isEnd))
        Log::e("step {0}: {1} counts coins, but no step of its guide begins with {2}", step.id, item.params[0], end);
}

// Somebody must end it: the step itself, or a later one that doesn't wait for it.
void CheckEnds(const std::vector<const TDGuideStep*>& steps)
{
    std::map<int, int> after;
    for (const TDGuideStep* const step : steps)
        after[step->id] = step->requireStepId;
    const auto waitsFor = [&after](int later, int step) {
        while (later > step)
            later = after[later];
        return later == step;
    };
    const auto mayEndItself = [](const TDGuideStep* step) {
        return std::ranges::any_of(ItemsOf(step->command), &mayEnd);
    };
    for (const TDGuideStep* const step : steps)
        if (!mayEndItself(step) && std::ranges::none_of(steps, [&](const TDGuideStep* later) {
                return later->id > step->id && mayEndItself(later) && !waitsFor(later->id, step->id);
            }))
            Log::e("step {0} never ends", step->id);
}

void CheckStep(const TDGuideStep& step, const std::vector<const TDGuideStep*>& steps)
{
    const std::string where = Format("guide_step {0}: ", step.id);
    TriggersFrom(step.trigger, step.commonParam, where); // the cells complain by themselves
    CommandsFrom(step.command, step.commonParam, where);
    CheckWidgets(Format("step {0}", step.id), step.commonParam);
    const std::vector<Item> items = ItemsOf(step.command);
    for (const Item& item : items) {
        if (item.word->ends == Ends::AtOnce && &item != &items.back())
            Log::e("step {0}: {1} may end it at once, so it must stand last", step.id, item.word->name);
        if (item.word->name == "GuideWordCommand")
            CheckSavings(step, item, steps);
    }
    if (step.requireStepId >= step.id ||
        (step.requireStepId > 0 && std::ranges::count(steps, step.requireStepId, &TDGuideStep::id) == 0))
        Log::e("step {0} waits for one that doesn't come before it in its guide", step.id);
}
} // namespace

void CheckLessons()
{
    std::set<int> before{0};
    for (const TDGuide* const guide : TDGuideTable::dataList()) {
        const std::string where = Format("guide {0}: ", guide->id);
        TriggersFrom(guide->trigger, guide->commonParam, where);
        TriggersFrom(guide->jumpTrigger, guide->commonParam, where);
        if (!before.contains(guide->requireGuideId))
            Log::e("guide {0} waits for one that doesn't come before it", guide->id);
        before.insert(guide->id);

        std::vector<const TDGuideStep*> steps;
        std::ranges::copy_if(TDGuideStepTable::dataList(), std::back_inserter(steps),
                             [guide](const TDGuideStep* step) { return step->guideID == guide->id; });
        if (steps.empty() || !std::ranges::is_sorted(steps, {}, &TDGuideStep::id)) {
            Log::e("guide {0} needs steps with rising numbers", guide->id);
            continue;
        }
        if (steps.back()->keyFrame)
            Log::e("guide {0}: its last step can't be a place to go on after a restart", guide->id);
        CheckEnds(steps);
        for (const TDGuideStep* const step : steps)
            CheckStep(*step, steps);
    }
}
