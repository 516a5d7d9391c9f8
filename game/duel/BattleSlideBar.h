#pragma once
#include "engine/ui/Image.h"
#include "framework/Engine.h"

namespace game {
// Shows how much is left of a rock or of a duellist's stamina.
class BattleSlideBar : public Component {
    COMPONENT(BattleSlideBar, Component, m_ImgFill)
public:
    void Refill() { m_ImgFill->SetFill(1); }
    void SetProgress(float share);
private:
    Ref<engine::Image> m_ImgFill;
};
} // namespace game
