#pragma once
#include "framework/core/EventSystem.h"
#include "framework/core/Singleton.h"

namespace game {
// Turns the engine's start, focus, pause and quit into start-up steps and events. An application derives its manager
// from AbstractApplicationMgr<ItsMgr> and overrides the three steps.
class ApplicationBase : public Component {
    COMPONENT(ApplicationBase, Component)
public:
    static inline void (*initLanguage)() = nullptr; // runs before the steps; set by RegisterDataTypes
    Run<> onApplicationUpdate, onApplicationOnGUI;  // every frame; when debug windows are drawn
protected:
    void OnStart() override { StartApp(); }
    void OnFrame(float) override { onApplicationUpdate(); }
    void OnGui() override { onApplicationOnGUI(); }
    void OnFocus(bool hasFocus) override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;

    void StartApp();
    virtual void InitThirdLibConfig() {}
    virtual void InitAppEnvironment() {}
    virtual void StartGame() {}
};

template <class T> class AbstractApplicationMgr : public TMonoSingleton<T, ApplicationBase> {};
} // namespace game
