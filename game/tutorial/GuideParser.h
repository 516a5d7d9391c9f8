#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "game/tutorial/AbstractGuideCommand.h"
#include "game/tutorial/ITrigger.h"

namespace game {
using Triggers = std::vector<std::unique_ptr<ITrigger>>;
using Commands = std::vector<std::unique_ptr<AbstractGuideCommand>>;

// Parse the cells of the tutorial's tables. "UINodeVisibleTrigger:#0;DelayTrigger:2.5" are two triggers, each with its
// parameters. "#0" is the first of the row's common parameters, which are texts or widgets:
// "UINodeFinder:GamingPanel,menus/m_BtnShop". A widget without a fixed path is found by a function:
// "MonoFuncCall:#0,UpgradeListPanel,GetUpgradeButton,1011". Spaces aren't trimmed. Unknown names are logged as errors
// that begin with the row, such as "guide_step 10001", and the others still work.
Triggers ParseTriggers(std::string_view cell, std::string_view commonParam, std::string_view row);
Commands ParseCommands(std::string_view cell, std::string_view commonParam, std::string_view row);

// The trigger that detects when a goal of FarmGuideCommand is reached: "Unlock", "Sell", "Havest", "LittleGameFinish"
// or "Event". "" for other goals.
std::string_view TriggerOfGoal(std::string_view goal);

void RegisterTriggers();
void RegisterCommands(); // general commands, and those that point at widgets, show places, or need the world:
void RegisterWidgetCommands();
void RegisterPlaceCommands();
void RegisterWorldCommands();
} // namespace game
