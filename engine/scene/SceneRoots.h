#pragma once
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
// The top-level objects of everything loaded, in order.
class SceneRoots {
public:
    static std::vector<SceneObject*>& all();
};
} // namespace engine
