#pragma once
#include <vector>

#include "engine/render/MeshRenderer.h"
#include "framework/Engine.h"

namespace game {
// Lets stalks give way before the player's feet: each leans by itself, while he is near.
class GrassControl : public Component {
    COMPONENT(GrassControl, Component, m_GrassRendererList, m_JudgeDistance)
protected:
    void OnFrame(float seconds) override;
private:
    std::vector<Ref<engine::MeshRenderer>> m_GrassRendererList;
    float m_JudgeDistance = 5; // metres
    bool m_PlayerIsIn = false;
};
} // namespace game
