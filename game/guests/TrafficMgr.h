#pragma once
#include <vector>

#include "engine/physics/Collider.h"
#include "game/guests/VehicleAI.h"

namespace game {
// The road with its cars, which are its children: each drives on and on from where it stands. Where a piece of road ends
// without another one, out on the bridge, they come back at the beginning of the first, with what the island makes.
class TrafficMgr : public Component {
    COMPONENT(TrafficMgr, Component, segments)
protected:
    void OnStart() override;
private:
    void DriveOn(VehicleAI& car);
    static void Load(VehicleAI& car);

    std::vector<Ref<Segment>> segments;
};

// Lets cars through one at a time. Who comes along a priority road needn't wait.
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
