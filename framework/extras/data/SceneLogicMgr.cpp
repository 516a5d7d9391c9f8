/*
 * Changes scenes and passes events to the logic of the current one. ChangeScene() opens the
 * loading panel if there is one, Leave() loads the target or unloads an additive scene on top of
 * it, and DoSceneLogic() makes the target current and calls its hooks. m_Loading blocks further
 * changes until then, or until loading fails. Scenes without logic take the same path, just
 * without hooks.
 */
#include "framework/extras/data/SceneLogicMgr.h"

#include "framework/ui/UIMgr.h"

namespace game {
ISceneBase* SceneLogicMgr::LogicOf(const std::string& scene) const
{
    const auto found = m_DicScenes.find(scene);
    return found == m_DicScenes.end() ? nullptr : found->second.get();
}

void SceneLogicMgr::CleanCurrentScene()
{
    if (ISceneBase* const scene = current())
        scene->OnSceneClean();
}

void SceneLogicMgr::DisableCurrentScene()
{
    if (ISceneBase* const scene = current())
        scene->OnSceneDisable();
}

void SceneLogicMgr::ChangeScene(const std::string& scene, Args args)
{
    // Sets the flag and tells whether it was already set.
    if (std::exchange(m_Loading, true))
        return;
    if (!loadingPanel)
        return Leave(scene, args);
    UIMgr::S().OpenByKey(*loadingPanel, {}, PanelType::Top,
                         {this, [this, scene, args = std::move(args)] { Leave(scene, args); }});
}

// To return from an additive scene, unloading it is enough.
void SceneLogicMgr::Leave(const std::string& scene, const Args& args)
{
    const ISceneBase* const now = current();
    // Example: a shop was loaded on top of a town, and the town is requested. The shop is cleaned
    // and unloaded, and the town becomes current without being loaded again, though its
    // OnSceneLoaded() runs once more.
    if (now && now->IsAdditive() && engine::Scene::Loaded(scene)) {
        CleanCurrentScene();
        engine::Scene::Unload(m_CurScene);
        return DoSceneLogic(scene, args);
    }
    const ISceneBase* const next = LogicOf(scene);
    const bool isAdditive = next && next->IsAdditive();
    const auto enter = [this, args, isAdditive](const std::string& name, bool isLoaded) {
        if (!isLoaded) {
            // The old scene stays current and none of its hooks run, but onSceneLoaded is still
            // called so that the panel closes.
            m_Loading = false;
            return onSceneLoaded();
        }
        // Has to run before DoSceneLogic(), while current() is still the old scene.
        isAdditive ? DisableCurrentScene() : CleanCurrentScene();
        DoSceneLogic(name, args);
    };
    SceneMgr::S().LoadSceneAsync(scene, {this, enter}, isAdditive ? SceneMgr::Mode::Additive : SceneMgr::Mode::Single);
}

void SceneLogicMgr::DoSceneLogic(const std::string& scene, const Args& args)
{
    // Cleared before the hooks, so that OnSceneLoaded() can already request the next change.
    m_Loading = false;
    m_LastScene = std::exchange(m_CurScene, scene);
    if (ISceneBase* const next = current()) {
        // Without a loaded root only this hook is skipped; OnSceneLoaded() runs anyway.
        if (const Ref<SceneObject> root = engine::Scene::Loaded(scene))
            next->OnSceneCtrllerInited(*root);
        next->OnSceneLoaded(args);
    }
    onSceneLoaded();
}

void SceneLogicMgr::OnFrame(float seconds)
{
    if (ISceneBase* const scene = current())
        scene->OnSceneTick(seconds);
}
} // namespace game
