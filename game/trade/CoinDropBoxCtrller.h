#pragma once
#include "framework/Engine.h"
#include "game/signs/WorldBubble.h"

namespace game {
// A box with coins that falls from the sky. A player standing next to it can open it, once.
class CoinDropBoxCtrller : public Component {
    COMPONENT(CoinDropBoxCtrller, Component, rotSpd, m_Model)
public:
    bool isTutorialBox = false; // the tutorial's first one

    void Hide(); // for good
protected:
    void OnCreate() override;
    void OnFrame(float seconds) override;
private:
    void Fall();
    bool isPlayerHere() const;
    void ShowEntry();
    void HideEntry();
    void Open();

    float rotSpd = 100;       // degrees per second
    Ref<SceneObject> m_Model; // rotates
    bool m_hasLanded = false, m_wasHere = false;
    Ref<WorldBubble> m_Entry;
};
} // namespace game
