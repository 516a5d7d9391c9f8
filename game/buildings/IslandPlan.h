#pragma once
#include <vector>

#include "framework/Engine.h"

namespace game {
// Sits on the root of each island and tells where things are that no building stands for. Its fields count in the island's
// own axes, its answers in the world's. art/nature has the plans.
class IslandPlan : public Component {
    COMPONENT(IslandPlan, Component, m_Entrance, m_Customers, m_Middle, m_OnFoot)
public:
    static Ref<IslandPlan> Current(); // none while players travel

    Vec3 entrance() const { return object().ToWorld(m_Entrance); }   // where players arrive
    Vec3 customers() const { return object().ToWorld(m_Customers); } // where the farm shop's customers come from
    Vec3 middle() const { return object().ToWorld(m_Middle); }       // of the first look from above
    bool isTooNarrowToRide(Vec3 place) const;
    bool isReached(Vec3 place) const; // on foot, from the entrance: neither in the sea nor in a house
private:
    struct Area {
        Vec2 low{0}, high{0}; // x and z
        RECORD(Area, low, high)
    };
    Vec3 m_Entrance{0}, m_Customers{0}, m_Middle{0};
    std::vector<Area> m_OnFoot;
};
} // namespace game
