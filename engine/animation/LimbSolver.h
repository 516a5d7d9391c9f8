#pragma once
#include <string>

#include "engine/scene/SceneObject.h"

namespace engine {
// Holds a hand or foot at a target while it has one: on a grip, on a pedal. Stands on or below the figure's Animator.
class LimbSolver : public Component {
    COMPONENT(LimbSolver, Component, target, joint)
public:
    Maybe<SceneObject> target;
    std::string joint; // "L Hand"; empty: as its object is called
protected:
    void OnEnable() override; // reports to the Animator above
};
} // namespace engine
