#pragma once
#include "framework/core/Key.h"
#include "game/debug/Commands.h"
#include "game/ids/ItemTypeEnum.h"
#include "tests/TestWorld.h"

// What players do on the island, and what they have and find there.
namespace game {
engine::Vec3 PlaceIn(int building, std::string_view part); // a zone of it, for instance
bool isBuilt(int building);
bool PayFor(int building); // stands on its pad until it is built; false: he can't
int Stock(int building, ItemTypeEnum type);

std::int64_t Owned(ItemTypeEnum type);
void Give(std::int64_t count, ItemTypeEnum type);
bool FellUntilFull();
void SellAndCollect();

bool isOpen(Key panel);
void OpenFromMenu(std::string_view button); // of the main screen
} // namespace game
