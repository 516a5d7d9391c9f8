#pragma once
#include "engine/ui/Image.h"
#include "framework/ui/WorldUI.h"

namespace game {
// What is left of a rock or of somebody's stamina: beside him, but always on the screen as a whole.
class BattleSlideBar : public WorldUIBindPos {
    COMPONENT(BattleSlideBar, WorldUIBindPos, m_ImgFill)
public:
    void Show(Vec3 place); // full
    void SetProgress(float share);
protected:
    void OnCreate() override { object().SetLocalScale(0); }
    void OnLateFrame(float seconds) override;
private:
    Ref<engine::Image> m_ImgFill;
};
} // namespace game
