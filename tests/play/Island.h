#pragma once
#include "framework/core/Key.h"
#include "game/debug/Commands.h"
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "tests/TestWorld.h"

// Helpers for playing on the island: actions of the player, buildings, stock and possessions.
namespace game {
std::vector<BuildingId> Buildings(std::initializer_list<int> numbers);
engine::Vec3 PlaceIn(BuildingId building, std::string_view part); // such as a zone of the building
bool isBuilt(BuildingId building);
bool PayFor(BuildingId building); // stands on the pad until it is built; false if that fails
bool OpenFarmShop();              // including all buildings that it needs
int Stock(BuildingId building, ItemTypeEnum type);
void Fill(BuildingId building, ItemTypeEnum type, int count); // adds so many pieces

std::int64_t Owned(ItemTypeEnum type);
void Give(std::int64_t count, ItemTypeEnum type);
bool FellUntilFull();
void SellAndCollect();
void Push(engine::Vec3 way, double seconds); // holds the stick in this direction, even against a fence

void PressBackKey();
void SuspendGame(double seconds); // the game is paused while real time passes
bool isOpen(Key panel);
bool WaitForPanel(Key panel, double seconds = 5); // and has settled
bool EnterDuels();                                // opens their hub
void WatchAd();                                   // watches the running ad to its end
void OpenFromMenu(std::string_view button);       // presses a button in the main screen's menu
void Zoom();                                      // uses the magnifier in that menu
} // namespace game
