#include "framework/shelf/data/SceneLogicMgr.h"

namespace game {
ISceneBase* SceneLogicMgr::current() const
{
    const auto found = m_DicScenes.find(m_CurScene);
    return found == m_DicScenes.end() ? nullptr : found->second.get();
}

void SceneLogicMgr::ChangeScene(const std::string& scene, Args args)
{
    if (std::exchange(m_Loading, true))
        return;
    SceneMgr::S().LoadSceneAsync(scene, {this, [this, args = std::move(args)](const std::string& name, bool isThere) {
                                             m_Loading = false;
                                             if (!isThere)
                                                 return;
                                             if (ISceneBase* const left = current())
                                                 left->OnSceneClean();
                                             m_CurScene = name;
                                             if (ISceneBase* const next = current())
                                                 next->OnSceneLoaded(args);
                                         }});
}

void SceneLogicMgr::OnFrame(float seconds)
{
    if (ISceneBase* const scene = current())
        scene->OnSceneTick(seconds);
}
} // namespace game
