#pragma once
#include "framework/core/Key.h"
#include "game/debug/Commands.h"
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "tests/TestWorld.h"

// What players do on the island, and what they have and find there.
namespace game {
std::vector<BuildingId> Buildings(std::initializer_list<int> numbers);
engine::Vec3 PlaceIn(BuildingId building, std::string_view part); // a zone of it, for instance
bool isBuilt(BuildingId building);
bool PayFor(BuildingId building); // stands on its pad until it is built; false: he can't
bool OpenFarmShop();              // with all that comes before it
int Stock(BuildingId building, ItemTypeEnum type);
void Fill(BuildingId building, ItemTypeEnum type, int count); // so many more

std::int64_t Owned(ItemTypeEnum type);
void Give(std::int64_t count, ItemTypeEnum type);
bool FellUntilFull();
void SellAndCollect();
void Push(engine::Vec3 way, double seconds); // the stick, also against a fence

void PressBackKey();
void LayPhoneAside(double seconds); // for so long the game rests, and time goes on
bool isOpen(Key panel);
bool ComesOpen(Key panel, double seconds = 5); // and stands still
bool EnterDuels();                             // their hub
void WatchAdvert();                            // that has begun, to its end
void OpenFromMenu(std::string_view button);    // of the main screen
void Zoom();                                   // by the magnifier in that menu
} // namespace game
