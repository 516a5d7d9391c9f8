#pragma once
#include <string>

#include "engine/physics/Collider.h"
#include "game/buildings/Segment.h"

namespace game {
// For tools that lay out roads: a point of one, with a name by which it is found again. Cars need none of it.
class Waypoint : public Component {
    COMPONENT(Waypoint, Component, segment)
public:
    void Refresh(int id, const Ref<Segment>& itsSegment)
    {
        segment = itsSegment;
        object().SetName("Waypoint-" + std::to_string(id));
        object().SetTag("Waypoint");
        object().SetLayer(0);
        RemoveCollider();
    }
    void RemoveCollider() // by which a mouse could take hold of it
    {
        if (const Ref<engine::SphereCollider> handle = object().Find<engine::SphereCollider>())
            handle->Destroy();
    }
    Vec3 GetVisualPos() const { return position() + Vec3(0, 0.5f, 0); } // clear of the road

    static std::vector<Vec3> GetAllWaypoints(const std::vector<Ref<Segment>>& road)
    {
        std::vector<Vec3> all;
        for (const Ref<Segment>& piece : road)
            for (std::size_t i = 0; i < piece->waypointCount(); ++i)
                all.push_back(piece->waypoint(i));
        return all;
    }
private:
    Maybe<Segment> segment;
};
} // namespace game
