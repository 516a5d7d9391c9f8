#pragma once
#include <vector>

#include "engine/render/MeshRenderer.h"
#include "framework/Engine.h"

namespace game {
// The plants below it lean away from the player's feet, each stalk by itself, while the player is near.
class GrassControl : public Component {
    COMPONENT(GrassControl, Component, m_JudgeDistance)
protected:
    void OnStart() override { m_GrassRendererList = object().FindAllBelow<engine::MeshRenderer>(); }
    void OnFrame(float seconds) override;
private:
    std::vector<Ref<engine::MeshRenderer>> m_GrassRendererList;
    float m_JudgeDistance = 5; // metres
    bool m_PlayerIsIn = false;
};
} // namespace game
