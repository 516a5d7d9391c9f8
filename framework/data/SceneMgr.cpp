#include "framework/data/SceneMgr.h"

namespace game {
Routine SceneMgr::LoadSceneAsync(std::string name, Run<const std::string&, bool> callback, Mode mode)
{
    const engine::SceneLoading loading = engine::Scene::LoadInBackground(name, mode);
    while (!loading.isDone())
        co_await engine::NextFrame();
    callback(name, bool(loading.root()));
}
} // namespace game
