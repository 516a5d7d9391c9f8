#pragma once
#include <string_view>

#include "framework/Engine.h"

namespace game {
struct SceneObjectHelper {
    enum class Missing { Ignore, Build, BuildToStay }; // to stay: it outlives its scene

    // "A/B/C" below root, or in the whole scene: there the first name finds active objects only.
    static Ref<SceneObject> FindSceneObject(Ref<SceneObject> root, std::string_view path,
                                            Missing missing = Missing::Ignore);
};
} // namespace game
