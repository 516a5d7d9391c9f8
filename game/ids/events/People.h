#pragma once
#include "game/ids/events/Declare.h"

namespace game {
enum class RoleStateEnum;
}

// Whoever walks.
namespace game::Events {
// The whole body, or the arms.
EVENT(OnRoleChangeState, Entity, bool, RoleStateEnum);
EVENT(OnRoleEnterWorkState, Entity, RoleStateEnum);
EVENT(OnRoleTriggerSet, Entity, bool); // whether he strikes all in reach
EVENT(OnRoleChopHit, Entity);
EVENT(OnRoleCheckOver, Entity);
EVENT(OnSoilInteractive, Entity);         // he has harvested
EVENT(OnFarmerHarvest, Entity, int, int); // how many, of which crop
EVENT(OnRoleActiveRide, Entity, bool);
EVENT(OnRoleRide, Entity, bool); // he has mounted or dismounted
// Has he got a carrier, and where.
EVENT(OnUpdatePackPoint, Entity, bool, Vec3);
EVENT(OnPlayerRide, bool); // the player may, or must walk
EVENT(OnPlayerToggleBike); // nobody sends it yet
// Seat; true and the prop.
EVENT(OnRoleSit, Ref<SceneObject>, optional<bool>, optional<Ref<SceneObject>>);
EVENT(OnRoleJump, float, Vec3); // how high, and which way
EVENT(OnRoleStandUp, Ref<SceneObject>);
} // namespace game::Events
