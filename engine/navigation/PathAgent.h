#pragma once
#include <optional>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {
// Walks on the map by itself, and avoids other agents.
class PathAgent : public Component {
    COMPONENT(PathAgent, Component, radius, speed, acceleration, turns)
public:
    ~PathAgent() override;

    void SetDestination(Vec3 point);
    void Stop();
    Vec3 destination() const { return m_destination.value_or(position()); }
    std::vector<Vec3> corners() const; // the next few points of its path
    Vec3 velocity() const { return m_velocity; }
    void Move(Vec3 offset);                     // moves it directly, but keeps it on the map
    void TurnTo(Vec3 direction, float seconds); // gradually

    static void MoveAll(float seconds);
    static void ForgetMap(); // for a new map: all agents start again from their current positions

    float radius = 0.4f, speed = 3.5f, acceleration = 8;
    bool turns = true; // to face the direction of movement
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    void Join();
    void Leave();
    void Follow(float seconds);

    std::optional<Vec3> m_destination;
    Vec3 m_velocity{0}, m_crowdPosition{0}; // after the last update
    int m_member = -1;
};
} // namespace engine
