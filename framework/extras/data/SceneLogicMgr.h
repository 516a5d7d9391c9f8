#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "framework/core/Key.h"
#include "framework/core/Singleton.h"
#include "framework/data/SceneMgr.h"

namespace game {
// The logic of a scene while it is the current one.
struct ISceneBase {
    virtual ~ISceneBase() = default;
    virtual bool IsAdditive() const { return false; } // loaded on top of the previous scene, which continues afterwards
    virtual void OnSceneCtrllerInited(SceneObject& /*root*/) {}
    virtual void OnSceneLoaded(const Args&) {}
    virtual void OnSceneDisable() {} // another scene is on top of it
    virtual void OnSceneTick(float /*seconds*/) {}
    virtual void OnSceneClean() {}
};

// For games with several scenes, each with its own logic.
class SceneLogicMgr : public TMonoSingleton<SceneLogicMgr> {
    COMPONENT(SceneLogicMgr, Component)
public:
    void Add(std::string scene, std::unique_ptr<ISceneBase> logic) { m_DicScenes[std::move(scene)] = std::move(logic); }
    // Ignored while another change is in progress. An unknown scene changes nothing.
    void ChangeScene(const std::string& scene, Args args = {});
    void CleanCurrentScene();
    void DisableCurrentScene();
    const std::string& CurScene() const { return m_CurScene; }
    const std::string& LastScene() const { return m_LastScene; }

    std::optional<Key> loadingPanel; // covers the screen during a change
    Run<> onSceneLoaded;             // the loading panel should close now
protected:
    void OnFrame(float seconds) override;
private:
    ISceneBase* LogicOf(const std::string& scene) const;
    ISceneBase* current() const { return LogicOf(m_CurScene); }
    void Leave(const std::string& scene, const Args& args);
    void DoSceneLogic(const std::string& scene, const Args& args);

    std::map<std::string, std::unique_ptr<ISceneBase>> m_DicScenes;
    std::string m_CurScene, m_LastScene;
    bool m_Loading = false;
};
} // namespace game
