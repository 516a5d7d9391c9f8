#pragma once
#include "engine/ui/Button.h"
#include "framework/core/EventSystem.h"
#include "game/ids/events/Unhandled.h"

namespace game {
// Three buttons for field work. Each sends an event when clicked.
class UIDemo : public Component {
    COMPONENT(UIDemo, Component, btnSeed, btnWater, btnHarvest)
protected:
    void OnCreate() override
    {
        btnSeed->onClick.Add([] { Send(Events::OnClick2Seed); });
        btnWater->onClick.Add([] { Send(Events::OnClick2Water); });
        btnHarvest->onClick.Add([] { Send(Events::OnClick2Harvest); });
    }
private:
    Ref<engine::Button> btnSeed, btnWater, btnHarvest;
};
} // namespace game
