#include "game/tutorial/GuideWords.h"

#include <algorithm>
#include <map>

#include "engine/base/Numbers.h"
#include "framework/core/Helper.h"
#include "framework/data/LanguageTable.h"
#include "game/ids/EventsLater.h"
#include "game/ids/ItemTypeEnum.h"
#include "game/tables/UpgradeLevels.h"
#include "game/tables/UpgradeTables.h"
#include "game/tutorial/FarmGuideMgr.h"
#include "game/tutorial/GuideCells.h"
#include "game/tutorial/GuideHighlightMask.h"
#include "game/tutorial/UINodeFinder.h"

namespace game {
namespace {
std::map<std::string_view, GuideWord>& Words()
{
    static std::map<std::string_view, GuideWord> words;
    return words;
}

bool isNumber(const std::string& text) { return engine::ParseNumber(text).has_value(); }
bool isPlace(const std::string& text) { return FarmGuideConfig::S().GetGuideInfosById(Helper::String2Int(text)); }
bool isOffset(const std::string& text)
{
    const std::vector<std::string> parts = Helper::Split(text, '|');
    return (parts.size() == 2 || parts.size() == 3) && std::ranges::all_of(parts, &isNumber);
}
const TDUpgradeConf* UpgradeOf(const std::string& text) { return TDUpgradeConfTable::Find(Helper::String2Int(text)); }
bool isLevel(const std::string& text, const std::string& upgrade)
{
    const TDUpgradeConf* const row = UpgradeOf(upgrade);
    const int level = engine::ParseInt(text).value_or(0);
    return row && level > 1 && level <= int(LevelsOf(*row, 0).size());
}
bool isMember(const std::string& text, const std::string& names)
{
    const engine::EnumTable* const members = MembersOf(names);
    const auto value = members ? members->valueOf(text) : std::nullopt;
    return value && !(names.ends_with("EventID") && isLater(EventID(*value))); // which would never come
}
bool isText(const std::string& key) { return TDLanguageTable::TryGet(key); }

// A parameter, and the one before it.
struct Kind {
    std::string_view name;
    bool (*fits)(const std::string& text, const std::string& before);
};
using Text = const std::string&;
const Kind WORD_KINDS[] = {
    {"building", [](Text text, Text) { return isText("Building_" + text); }},
    {"events", [](Text text, Text) { return MembersOf(text) && text.ends_with("EventID"); }},
    {"flag", [](Text text, Text) { return engine::ParseBool(text).has_value(); }},
    {"goal", [](Text text, Text) { return !TriggerOfGoal(text).empty(); }},
    {"item", [](Text text, Text) { return engine::EnumValue<ItemTypeEnum>(text).has_value(); }},
    {"level", &isLevel},   // of the upgrade before it
    {"member", &isMember}, // of what the parameter before it names
    {"event", [](Text text, Text) { return isMember(text, "EventID"); }},
    {"number", [](Text text, Text) { return isNumber(text); }},
    {"offset", [](Text text, Text) { return isOffset(text); }}, // "0|-90|0"
    {"panels", [](Text text, Text) { return MembersOf(text) && !text.ends_with("EventID"); }},
    {"panel", [](Text text, Text) { return engine::EnumValue<UIID>(text).has_value(); }},
    {"place", [](Text text, Text) { return isPlace(text); }},
    {"shape", [](Text text, Text) { return engine::EnumValue<GuideHighlightMask::Shape>(text).has_value(); }},
    {"speaker", [](Text text, Text) { return text.size() == 1 && text[0] >= '0' && text[0] <= '5'; }},
    {"text", [](Text text, Text) { return isText(text); }},
    {"upgrade", [](Text text, Text) { return UpgradeOf(text) != nullptr; }},
    {"whole", [](Text text, Text) { return engine::ParseInt(text).has_value(); }},
    {"word", [](Text text, Text) { return !text.empty(); }},
};

bool isFitting(std::string_view kind, const Args& params, int place)
{
    if (kind == "node")
        return params[place].Record<UINodeFinder>() != nullptr;
    const auto known = std::ranges::find(WORD_KINDS, kind, &Kind::name);
    return known != std::end(WORD_KINDS) && known->fits(params.Text(place), params.Text(place - 1));
}
} // namespace

const GuideWord* GuideWord::Find(std::string_view name)
{
    const auto found = Words().find(name);
    return found == Words().end() ? nullptr : &found->second;
}

void GuideWord::Add(const GuideWord& word) { Words().insert_or_assign(word.name, word); }

std::vector<std::string> GuideWord::FaultsOf(const Args& params) const
{
    std::vector<std::string> kinds = Helper::String2ListString(takes, ' '), faults;
    if (const auto goal = std::ranges::find(kinds, "goal"); goal != kinds.end() && params.size() > int(kinds.size()))
        if (const GuideWord* const trigger = Find(TriggerOfGoal(params.Text(int(goal - kinds.begin())))))
            for (const std::string& kind : Helper::String2ListString(trigger->takes, ' '))
                kinds.push_back(kind);
    const auto isNeeded = [](const std::string& kind) { return !kind.ends_with('?'); };
    if (params.size() < std::ranges::count_if(kinds, isNeeded) || params.size() > int(kinds.size()))
        return {Format("{0} takes: {1}", name, takes.empty() ? "nothing" : takes)};
    for (int i = 0; i < params.size(); ++i) {
        const std::string_view kind =
            std::string_view(kinds[std::size_t(i)]).substr(0, kinds[std::size_t(i)].find('?'));
        const bool isLeftOut = !isNeeded(kinds[std::size_t(i)]) && params.Text(i) == "0";
        if (!isLeftOut && !isFitting(kind, params, i))
            faults.push_back(Format("{0}: '{1}' is no {2} that the game knows", name, params[i].Shown(), kind));
    }
    return faults;
}
} // namespace game
