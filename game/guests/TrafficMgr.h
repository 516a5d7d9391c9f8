#pragma once
#include <vector>

#include "engine/physics/Collider.h"
#include "game/guests/VehicleAI.h"

namespace game {
// The road with its cars, which are its children. They start where they stand and never stop driving. Where the road
// ends, out on the bridge, they reappear at the beginning of the first segment, loaded with goods of the island.
class TrafficMgr : public Component {
    COMPONENT(TrafficMgr, Component, segments)
protected:
    void OnStart() override;
private:
    void DriveOn(VehicleAI& car);
    static void Load(VehicleAI& car);

    std::vector<Ref<Segment>> segments;
};

// Lets cars through one at a time. Those on a priority road don't have to wait.
class Intersection : public Component {
    COMPONENT(Intersection, Component, prioritySegments)
protected:
    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerExit(engine::Collider& other) override;
private:
    bool IsPrioritySegment(int id) const;

    std::vector<Ref<Segment>> prioritySegments;
    std::vector<Ref<VehicleAI>> vehiclesQueue, vehiclesInIntersection;
};
} // namespace game
