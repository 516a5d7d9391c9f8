#pragma once
#include "engine/render/Camera.h"
#include "framework/core/Log.h"
#include "framework/core/Singleton.h"

namespace game {
// Root of a world's scene. It refers to the objects that other code looks for there.
class WorldRoot : public Component {
    COMPONENT(WorldRoot, Component, m_WorldCamera, m_EnvironmentRoot)
public:
    Ref<engine::Camera> worldCamera() const { return m_WorldCamera; }
    Ref<SceneObject> environmentRoot() const { return m_EnvironmentRoot; }
private:
    Maybe<engine::Camera> m_WorldCamera;
    Maybe<SceneObject> m_EnvironmentRoot;
};

class WorldMgr : public TMonoSingleton<WorldMgr> {
    COMPONENT(WorldMgr, Component)
public:
    static constexpr std::string_view PATH = "[Singleton]/Mgr";

    Ref<WorldRoot> worldRoot() const { return m_WorldRoot; } // absent, with a log line, if the scene has none
    void OnSingletonInit() override
    {
        m_WorldRoot = engine::Scene::FindFirst<WorldRoot>();
        if (!m_WorldRoot)
            Log::e("Failed to Find WorldRoot!");
    }
private:
    Ref<WorldRoot> m_WorldRoot;
};
} // namespace game
