#pragma once
#include <vector>

#include "framework/Engine.h"
#include "game/ids/Names.h"

namespace game {
// The red dot of a button: something waits behind it. It looks again whenever one of its events comes. Each condition has
// a name of its own in the templates, "RedpointListener_Task".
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
