#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "framework/core/Key.h"
#include "framework/core/Singleton.h"
#include "framework/data/SceneMgr.h"

namespace game {
// What a scene does while it is the current one.
struct ISceneBase {
    virtual ~ISceneBase() = default;
    virtual bool IsAdditive() const { return false; } // it lies over the one before it, which comes back after it
    virtual void OnSceneCtrllerInited(SceneObject& /*root*/) {}
    virtual void OnSceneLoaded(const Args&) {}
    virtual void OnSceneDisable() {} // another one lies over it
    virtual void OnSceneTick(float /*seconds*/) {}
    virtual void OnSceneClean() {}
};

// For a game of several scenes, each with a logic of its own.
class SceneLogicMgr : public TMonoSingleton<SceneLogicMgr> {
    COMPONENT(SceneLogicMgr, Component)
public:
    void Add(std::string scene, std::unique_ptr<ISceneBase> logic) { m_DicScenes[std::move(scene)] = std::move(logic); }
    // Ignored while another change is on its way; an unknown scene leaves everything as it was.
    void ChangeScene(const std::string& scene, Args args = {});
    void CleanCurrentScene();
    void DisableCurrentScene();
    const std::string& CurScene() const { return m_CurScene; }
    const std::string& LastScene() const { return m_LastScene; }

    std::optional<Key> loadingPanel; // covers the screen first …
    Run<> onSceneLoaded;             // … and goes when it hears of this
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
