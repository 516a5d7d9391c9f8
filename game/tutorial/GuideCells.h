#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/EnumNames.h"
#include "game/tutorial/AbstractGuideCommand.h"
#include "game/tutorial/ITrigger.h"

namespace game {
using Triggers = std::vector<std::unique_ptr<ITrigger>>;
using Commands = std::vector<std::unique_ptr<AbstractGuideCommand>>;

// How the tutorial's tables name what happens: "UINodeVisibleTrigger:#0;DelayTrigger:2.5" are two triggers, each with
// its parameters. "#0" is the first of the row's common parameters, which are texts or widgets:
// "UINodeFinder:GamingPanel,menus/m_BtnShop". One without a fixed path is asked of another: "MonoFuncCall:#0,UpgradeListPanel,
// GetUpgradeButton,1011". Nothing is trimmed. What the game doesn't know gets an error line, and the others still work; that
// line begins with `where`, such as "guide_step 10001: ".
Triggers TriggersFrom(std::string_view cell, std::string_view commonParam, std::string_view where = "");
Commands CommandsFrom(std::string_view cell, std::string_view commonParam, std::string_view where = "");

// The members of EventID, UIID and the like by the enumeration's name; null when lessons can't name it.
const engine::EnumTable* MembersOf(std::string_view enumeration);

// The number of a member of EventID, UIID and the like, as in "EventID,OnClickGuideBtn". -1, and an error line, for none.
int MemberFrom(std::string_view enumeration, std::string_view member);

// The trigger that knows when a goal of FarmGuideCommand is reached: "Unlock", "Sell", "Havest" or "Event". "" for none.
std::string_view TriggerOfGoal(std::string_view goal);

struct UINodeFinder CalledWidget(const Args& params); // of a MonoFuncCall

void RegisterTriggers();
void RegisterCommands(); // and those that point at widgets, show places, or need the world:
void RegisterWidgetCommands();
void RegisterPlaceCommands();
void RegisterWorldCommands();
} // namespace game
