#pragma once
#include <vector>

#include "framework/Engine.h"

namespace game {
// Sits on the root of each island and stores places that don't belong to a building. Its fields use the island's local
// coordinates, its functions return world coordinates. The plans are in art/nature.
class IslandPlan : public Component {
    COMPONENT(IslandPlan, Component, m_Entrance, m_Customers, m_Middle, m_OnFoot)
public:
    static Ref<IslandPlan> Current(); // null while the player travels

    Vec3 entrance() const { return object().ToWorld(m_Entrance); }   // where players arrive
    Vec3 customers() const { return object().ToWorld(m_Customers); } // where the farm shop's customers come from
    Vec3 middle() const { return object().ToWorld(m_Middle); }       // centre of the first view from above
    bool isTooNarrowToRide(Vec3 place) const;
    bool canWalkTo(Vec3 place) const; // on foot from the entrance: neither in the sea nor in a building
private:
    struct Area {
        Vec2 low{0}, high{0}; // x and z
        RECORD(Area, low, high)
    };
    Vec3 m_Entrance{0}, m_Customers{0}, m_Middle{0};
    std::vector<Area> m_OnFoot;
};
} // namespace game
