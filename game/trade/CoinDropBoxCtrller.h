#pragma once
#include "framework/Engine.h"
#include "game/signs/WorldBubble.h"

namespace game {
// A box with coins that has fallen from the sky. Who stands at it may open it, once.
class CoinDropBoxCtrller : public Component {
    COMPONENT(CoinDropBoxCtrller, Component, rotSpd, m_Model)
public:
    bool isLesson = false; // the tutorial's first one

    void Hide(); // for good
protected:
    void OnCreate() override;
    void OnFrame(float seconds) override;
private:
    void Fall();
    bool isPlayerHere() const;
    void Greet();
    void ShowEntry();
    void HideEntry();
    void Open();

    float rotSpd = 100;       // degrees a second
    Ref<SceneObject> m_Model; // turns
    bool m_hasLanded = false, m_wasHere = false;
    Ref<WorldBubble> m_Entry;
};
} // namespace game
