#pragma once
#include "game/ids/events/Declare.h"

namespace game {
enum class RoleStateEnum;
}

// Characters.
namespace game::Events {
// True for the whole body, false for the arms.
EVENT(OnRoleChangeState, Entity, bool, RoleStateEnum);
EVENT(OnRoleEnterWorkState, Entity, RoleStateEnum);
EVENT(OnRoleTriggerSet, Entity, bool); // whether the tool hits everything in reach
EVENT(OnRoleChopHit, Entity);
EVENT(OnRoleCheckOver, Entity);
EVENT(OnSoilInteractive, Entity);         // the character has harvested
EVENT(OnFarmerHarvest, Entity, int, int); // amount, crop
EVENT(OnRoleActiveRide, Entity, bool);
EVENT(OnRoleRide, Entity, bool); // whether the character rides now
// Whether a vehicle carries the pack, and where.
EVENT(OnUpdatePackPoint, Entity, bool, Vec3);
EVENT(OnPlayerRide, bool); // whether the player may ride
EVENT(OnPlayerToggleBike); // not sent yet
// Seat; for props also true and the prop.
EVENT(OnRoleSit, Ref<SceneObject>, optional<bool>, optional<Ref<SceneObject>>);
EVENT(OnRoleJump, float, Vec3); // height, offset to the landing place
EVENT(OnRoleStandUp, Ref<SceneObject>);
} // namespace game::Events
