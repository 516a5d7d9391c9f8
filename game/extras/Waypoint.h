#pragma once
#include <string>

#include "engine/physics/Collider.h"
#include "game/buildings/Segment.h"

namespace game {
// A named point of a road, for road editing tools. Cars don't use it.
class Waypoint : public Component {
    COMPONENT(Waypoint, Component, segment)
public:
    void Refresh(int id, const Ref<Segment>& newSegment)
    {
        segment = newSegment;
        object().SetName("Waypoint-" + std::to_string(id));
        object().SetTag("Waypoint");
        object().SetLayer(0);
        RemoveCollider();
    }
    void RemoveCollider() // used to select it with the mouse
    {
        if (const Ref<engine::SphereCollider> handle = object().Find<engine::SphereCollider>())
            handle->Destroy();
    }
    Vec3 GetVisualPos() const { return position() + Vec3(0, 0.5f, 0); } // raised slightly above the road

    static std::vector<Vec3> GetAllWaypoints(const std::vector<Ref<Segment>>& road)
    {
        std::vector<Vec3> points;
        for (const Ref<Segment>& piece : road)
            for (std::size_t i = 0; i < piece->waypointCount(); ++i)
                points.push_back(piece->waypoint(i));
        return points;
    }
private:
    Maybe<Segment> segment;
};
} // namespace game
