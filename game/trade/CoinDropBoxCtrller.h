#pragma once
#include "game/buildings/BuildingTrigger.h"
#include "game/signs/WorldBubble.h"

namespace game {
// A box with coins that has fallen from the sky. Who stands at it may open it, once.
class CoinDropBoxCtrller : public Component {
    COMPONENT(CoinDropBoxCtrller, Component, rotSpd, m_Zone, m_Model)
public:
    bool isLesson = false; // the tutorial's first one

    void Hide(); // for good
protected:
    void OnCreate() override;
    void OnFrame(float seconds) override;
private:
    void Fall();
    void ShowEntry();
    void HideEntry();
    void Open();

    float rotSpd = 100;       // degrees a second
    Ref<SceneObject> m_Model; // turns
    Ref<BuildingTrigger> m_Zone;
    Ref<WorldBubble> m_Entry;
};
} // namespace game
