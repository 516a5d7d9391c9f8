#pragma once
#include <vector>

#include "framework/Engine.h"
#include "game/ids/Names.h"

namespace game {
// The red notification dot on a button. It re-evaluates its condition whenever one of its events is sent. Each
// condition has its own component name in the templates, such as "RedpointListener_Task".
class RedpointListener : public Component {
    COMPONENT(RedpointListener, Component, m_EvtIDs, m_ImgRedpoint)
public:
    using Condition = bool (*)();
    explicit RedpointListener(Condition isReady = nullptr) : m_isReady(isReady) {}

    static void RegisterAll();
protected:
    void OnCreate() override;
    void OnEnable() override { CheckState(); }
private:
    void CheckState();

    std::vector<EventID> m_EvtIDs;
    Ref<SceneObject> m_ImgRedpoint;
    Condition m_isReady;
};
} // namespace game
