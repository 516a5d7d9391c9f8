#pragma once
#include <map>
#include <memory>
#include <string>

#include "framework/core/Singleton.h"
#include "framework/data/SceneMgr.h"

namespace game {
// What a scene does while it is the current one.
struct ISceneBase {
    virtual ~ISceneBase() = default;
    virtual void OnSceneLoaded(const Args&) {}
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
    const std::string& CurScene() const { return m_CurScene; }
protected:
    void OnFrame(float seconds) override;
private:
    ISceneBase* current() const;

    std::map<std::string, std::unique_ptr<ISceneBase>> m_DicScenes;
    std::string m_CurScene;
    bool m_Loading = false;
};
} // namespace game
