#pragma once
#include <optional>

#include "framework/Engine.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
class BuildingCtrller;
}

// Shows the player where to go.
namespace game::Guidepost {
void LeadTo(Vec3 place);                       // by a trail on the ground, and a look from the camera when it is far
Vec3 PlaceIn(const BuildingCtrller& building); // its pad; once it is open, where its upgrades are sold
void LeadTo(const BuildingCtrller& building);  // there

std::optional<Vec3> PlaceOf(ItemTypeEnum goods); // where they lie ready; absent for what nobody has yet
std::optional<Vec3> QuayFor(ItemTypeEnum goods); // absent: none buys them yet
} // namespace game::Guidepost
