#pragma once
#include <string>

#include "engine/scene/SceneObject.h"

namespace engine {
// Keeps a hand or foot at a target if there is one, such as a grip or a pedal. Belongs on the object of the figure's
// Animator, or below it.
class LimbSolver : public Component {
    COMPONENT(LimbSolver, Component, target, joint)
public:
    Maybe<SceneObject> target;
    std::string joint; // "L Hand"; empty: the object's name
protected:
    void OnEnable() override; // registers with the Animator above
};
} // namespace engine
