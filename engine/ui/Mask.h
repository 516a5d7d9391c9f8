#pragma once
#include "engine/scene/Component.h"

namespace engine {
// Clips everything below its object to the object's rectangle, for drawing and for touches.
class Mask : public Component {
    COMPONENT(Mask, Component)
};
} // namespace engine
