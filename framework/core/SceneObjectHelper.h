#pragma once
#include <string_view>

#include "engine/scene/SceneObject.h"

namespace game {
struct SceneObjectHelper {
    enum class Missing { Ignore, Build, BuildToStay }; // to stay: the top-level object outlives its scene

    // "A/B/C" below root, or in the whole scene: there the first name finds active objects only.
    static engine::Ref<engine::SceneObject> FindSceneObject(engine::Ref<engine::SceneObject> root, std::string_view path,
                                                            Missing missing = Missing::Ignore);
};
} // namespace game
