#pragma once
#include <string_view>

#include "framework/Engine.h"

namespace game {
struct SceneObjectHelper {
    enum class Missing { Ignore, Build, BuildPersistent }; // BuildPersistent: survives scene changes

    // Finds "A/B/C" below root or, if that is null, in the whole scene, where the first name matches active objects
    // only.
    static Ref<SceneObject> FindSceneObject(Ref<SceneObject> root, std::string_view path,
                                            Missing missing = Missing::Ignore);
};
} // namespace game
