#include "game/tutorial/GuideParams.h"

#include <algorithm>
#include <map>

#include "engine/base/Numbers.h"
#include "framework/core/EngineEventID.h"
#include "framework/core/Helper.h"
#include "framework/data/LanguageTable.h"
#include "framework/ui/UIDefine.h"
#include "game/ids/UnusedEvents.h"
#include "game/tables/UpgradeLevels.h"
#include "game/tables/UpgradeTables.h"
#include "game/tutorial/FarmGuideMgr.h"
#include "game/tutorial/GuideHighlightMask.h"
#include "game/tutorial/GuideParser.h"
#include "game/tutorial/GuideRegistry.h"
#include "game/tutorial/UINodeFinder.h"
#include "services/ads/SDKUI.h"
#include "services/sdk/SDKEventID.h"

namespace game {
const Value& GuideParams::Next(std::string_view kind)
{
    m_kind = kind;
    m_takes.append(m_takes.empty() ? "" : " ").append(kind).append(m_isOptional ? "?" : "");
    return m_given[m_place++];
}

// 0 stands for an optional parameter that is left out.
bool GuideParams::Check(bool isKnown)
{
    const bool isMissing = m_place > m_given.size();
    const Value& last = m_given[m_place - 1];
    m_isIncomplete |= isMissing && !m_isOptional;
    if (!isKnown && !isMissing && !(m_isOptional && last.Text() == "0"))
        m_faults.push_back(Format("{0}: invalid {2} '{1}'", m_word, last.AsText(), m_kind));
    return m_isKnown = isKnown && !isMissing;
}

std::vector<std::string> GuideParams::faults() const
{
    if (m_isIncomplete || m_place < m_given.size())
        return {Format("{0} expects: {1}", m_word, m_takes.empty() ? "nothing" : m_takes)};
    return m_faults;
}

// ---- plain values
void GuideParams::Read(bool& value)
{
    const std::string& text = Next("flag").Text();
    if (Check(engine::ParseBool(text) || engine::ParseInt(text)))
        value = Helper::String2Bool(text);
}

void GuideParams::Read(std::int64_t& value)
{
    const auto number = engine::ParseLong(Next("integer").Text());
    if (Check(number.has_value()))
        value = *number;
}

void GuideParams::Read(int& value)
{
    const auto number = engine::ParseInt(Next("integer").Text());
    if (Check(number.has_value()))
        value = *number;
}

void GuideParams::Read(float& value)
{
    const auto number = engine::ParseNumber(Next("number").Text());
    if (Check(number.has_value()))
        value = float(*number);
}

void GuideParams::Read(std::string& value)
{
    const std::string& text = Next("name").Text();
    if (Check(!text.empty()))
        value = text;
}

void GuideParams::Read(Vec3& value)
{
    const std::string& text = Next("offset").Text();
    const std::vector<std::string> parts = Helper::Split(text, '|');
    const auto isNumber = [](const std::string& part) { return engine::ParseNumber(part).has_value(); };
    if (Check((parts.size() == 2 || parts.size() == 3) && std::ranges::all_of(parts, isNumber)))
        value = Helper::String2Vector3(text, '|');
}

// ---- keys of tables and texts
void GuideParams::Read(TextKey& value)
{
    const std::string& key = Next("text").Text();
    Check(TDLanguageTable::TryGet(key));
    value.key = key; // kept even if unknown: the key on the screen shows what is missing
}

void GuideParams::Read(BuildingId& value)
{
    const std::string& text = Next("building").Text();
    if (Check(TDLanguageTable::TryGet("Building_" + text)))
        value = BuildingId(Helper::String2Int(text));
}

void GuideParams::Read(UpgradeId& value)
{
    const int upgrade = Helper::String2Int(Next("upgrade").Text());
    if (Check(TDUpgradeConfTable::Find(upgrade)))
        value = UpgradeId(upgrade);
}

void GuideParams::Read(WantedLevel& value)
{
    Read(value.upgrade);
    const int level = engine::ParseInt(Next("level").Text()).value_or(0);
    const TDUpgradeConf* const row = TDUpgradeConfTable::Find(int(value.upgrade));
    if (Check(row && level > 1 && level <= int(LevelsOf(*row, 0).size())))
        value.level = level;
}

// ---- members of enumerations
template <class E> void GuideParams::ReadMember(E& value, std::string_view kind)
{
    const auto member = engine::EnumValue<E>(Next(kind).Text());
    if (Check(member.has_value()))
        value = *member;
}

void GuideParams::Read(ItemTypeEnum& value) { ReadMember(value, "item"); }
void GuideParams::Read(UIID& value) { ReadMember(value, "panel"); }
void GuideParams::Read(MaskShape& value) { ReadMember(value, "shape"); }

void GuideParams::Read(EventID& value)
{
    const auto event = engine::EnumValue<EventID>(Next("event").Text());
    if (Check(event && !isUnused(*event))) // an event for later is never sent
        value = *event;
}

static const engine::EnumTable* MembersOf(std::string_view enumeration)
{
    static const std::map<std::string_view, const engine::EnumTable& (*)()> NAMES{
        {"EventID", &engine::EnumTableOf<EventID>},
        {"EngineEventID", &engine::EnumTableOf<EngineEventID>},
        {"UIID", &engine::EnumTableOf<UIID>},
        {"EngineUI", &engine::EnumTableOf<EngineUI>},
        {"SDKEventID", &engine::EnumTableOf<SDKEventID>},
        {"SDKUI", &engine::EnumTableOf<SDKUI>}};
    const auto names = NAMES.find(enumeration.substr(enumeration.rfind('.') + 1));
    return names == NAMES.end() ? nullptr : &names->second();
}

void GuideParams::ReadNamed(int& key, std::string_view kind, bool areEvents)
{
    const std::string& names = Next(kind).Text();
    const engine::EnumTable* const members = names.ends_with("EventID") == areEvents ? MembersOf(names) : nullptr;
    Check(members);
    const std::string& member = Next("member").Text();
    const int value = members ? int(members->valueOf(member).value_or(-1)) : -1;
    if (Check(value >= 0 && !(areEvents && isUnused(EventID(value)))))
        key = value;
}

void GuideParams::Read(NamedEvent& value) { ReadNamed(value.key, "events", true); }
void GuideParams::Read(NamedPanel& value) { ReadNamed(value.key, "panels", false); }

// ---- types of the tutorial
void GuideParams::Read(SpeakerId& value)
{
    constexpr int LAST = 5;
    const int speaker = engine::ParseInt(Next("speaker").Text()).value_or(-1);
    if (Check(speaker >= 0 && speaker <= LAST))
        value = SpeakerId(speaker);
}

void GuideParams::Read(UINodeFinder& value)
{
    const auto* const finder = Next("node").Record<UINodeFinder>();
    if (Check(finder))
        value = *finder;
}

void GuideParams::Read(WidgetFromCall& value)
{
    std::string component;
    Read(static_cast<UINodeFinder&>(value));
    Read(component);
    value.call = component + "." + Next("method").Text();
    Check(MonoFuncCall::Find(value.call));
    while (m_place < m_given.size())
        value.texts.Add(m_given[m_place++]);
}

void GuideParams::Read(GuideGoal& value)
{
    const std::string trigger(TriggerOfGoal(Next("goal").Text()));
    const bool isGoal = Check(!trigger.empty());
    value.place = Helper::String2Int(Next("place").Text());
    Check(FarmGuideConfig::S().GetGuideInfosById(value.place));
    m_mayEnd = isGoal && m_place < m_given.size();
    if (!m_mayEnd)
        return;
    Args rest;
    while (m_place < m_given.size())
        rest.Add(m_given[m_place++]);
    GuideParams params(trigger, rest);
    GuideRegistry<ITrigger>::Make(trigger, params);
    std::ranges::copy(params.faults(), std::back_inserter(m_faults));
    value.reached = [trigger, rest] {
        GuideParams again(trigger, rest);
        return GuideRegistry<ITrigger>::Make(trigger, again);
    };
}
} // namespace game
