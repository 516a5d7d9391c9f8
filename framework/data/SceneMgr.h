#pragma once
#include <string>

#include "engine/scene/Scene.h"
#include "engine/scene/SceneLoading.h"
#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// Loads scenes and reports whether that succeeded.
class SceneMgr : public TSingleton<SceneMgr> {
public:
    using Mode = engine::SceneMode;

    bool LoadSceneSync(std::string_view name, Mode mode = Mode::Single)
    {
        return bool(engine::Scene::Load(name, mode));
    }
    Routine LoadSceneAsync(std::string name, Run<const std::string&, bool> callback, Mode mode = Mode::Single);
};
} // namespace game
