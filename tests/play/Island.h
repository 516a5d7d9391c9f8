#pragma once
#include "framework/core/Key.h"
#include "game/debug/Commands.h"
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "tests/TestWorld.h"

// Steps that many tests need: actions of the player, buildings, stock and possessions.
namespace game {
std::vector<BuildingId> Buildings(std::initializer_list<int> numbers);
engine::Vec3 PlaceIn(BuildingId building, std::string_view part); // such as a zone of the building
bool isBuilt(BuildingId building);
bool PayFor(BuildingId building); // stands on the pad until it is built; false if that fails
bool OpenFarmShop();              // including all buildings that it needs
int Stock(BuildingId building, ItemTypeEnum type);
void AddStock(BuildingId building, ItemTypeEnum type, int count);

std::int64_t Owned(ItemTypeEnum type);
void Give(std::int64_t count, ItemTypeEnum type);
bool FellUntilFull();                              // fills the backpack with logs; false if that fails
void SellAndCollect();                             // sells the load at the first quay and collects the coins
void Push(engine::Vec3 direction, double seconds); // holds the stick, even against a fence

void PressBackKey();
void SuspendGame(double seconds); // the game is paused while real time passes
bool isOpen(Key panel);
bool WaitForPanel(Key panel, double seconds = 5); // and half a second longer, for its animation
bool EnterDuels();                                // opens their hub
void WatchAd();                                   // watches the running ad to its end
void OpenFromMenu(std::string_view button);       // presses a button in the main screen's menu
void Zoom();                                      // uses the magnifier in that menu
} // namespace game
