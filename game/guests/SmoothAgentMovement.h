#pragma once
#include <limits>
#include <vector>

#include "engine/navigation/PathAgent.h"
#include "framework/Engine.h"

namespace game {
// Moves an agent along a smoothed path. It doesn't use the agent's own movement, because the followers would push the
// agent away. With a stroll radius, it walks around its starting point as long as it is in view.
class SmoothAgentMovement : public Component {
    COMPONENT(SmoothAgentMovement, Component, SmoothingLength, SmoothingSections, SmoothingFactor, Smoothing,
              TargetLerpSpeed, m_StrollRadius)
public:
    void SetDestination(Vec3 point);
    bool isMoving() const { return PathIndex < PathLocations.size(); }
    const std::vector<Vec3>& path() const { return PathLocations; }
protected:
    void OnStart() override;
    void OnFrame(float seconds) override;
private:
    std::vector<Vec3> Smoothed(const std::vector<Vec3>& corners) const;
    void Clean(std::vector<Vec3>& points) const;
    void Follow(float seconds);
    void Stroll(float seconds);

    float SmoothingLength = 0.25f; // how far a curve's control points are from its ends
    int SmoothingSections = 10;    // points of each curve
    float SmoothingFactor = 0;     // lowest cosine between a step and the direction of its curve
    float Smoothing = 0.25f, TargetLerpSpeed = 1;
    float m_StrollRadius = 0; // metres around its starting point; 0: it only goes where it is sent
    Ref<engine::PathAgent> Agent;
    std::vector<Vec3> PathLocations;
    std::size_t PathIndex = 0;
    Vec3 TargetDirection{0}, m_home{0};
    float LerpTime = 0, m_rest = 0; // seconds
};
} // namespace game
