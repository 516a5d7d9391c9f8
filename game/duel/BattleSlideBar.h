#pragma once
#include "engine/ui/Image.h"
#include "framework/Engine.h"

namespace game {
// Shows how much is left of a rock or of a duellist's stamina.
class BattleSlideBar : public Component {
    COMPONENT(BattleSlideBar, Component, m_ImgFill)
public:
    void Hide() { object().SetLocalScale(0); }
    void Show(Vec3 world); // full, over this point
    void SetProgress(float share);
private:
    Ref<engine::Image> m_ImgFill;
};
} // namespace game
