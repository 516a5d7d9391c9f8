#pragma once
#include <optional>

#include "framework/Engine.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
class BuildingCtrller;
}

// Shows the player where to go.
namespace game::Wayfinding {
void LeadTo(Vec3 place);                       // with a trail on the ground, and a camera pan if it is far away
Vec3 PlaceIn(const BuildingCtrller& building); // its pad; once it is open, where its upgrades are sold
void LeadTo(const BuildingCtrller& building);  // to that place

std::optional<Vec3> PlaceOf(ItemTypeEnum goods);     // where to get them; absent until their workshop is open
std::optional<Vec3> QuayFor(ItemTypeEnum goods);     // absent if none buys them yet
std::optional<Vec3> TownQuayFor(ItemTypeEnum goods); // the one whose sales of these goods count for the hometown
} // namespace game::Wayfinding
