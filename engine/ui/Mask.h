#pragma once
#include "engine/scene/Component.h"

namespace engine {
// Shows what lies below its object only within the object's rectangle, and lets it be hit only there.
class Mask : public Component {
    COMPONENT(Mask, Component)
};
} // namespace engine
