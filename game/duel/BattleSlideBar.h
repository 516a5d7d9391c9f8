#pragma once
#include "engine/ui/Image.h"
#include "framework/ui/WorldUI.h"

namespace game {
// What is left of a rock or of somebody's stamina, beside him.
class BattleSlideBar : public WorldUIBindPos {
    COMPONENT(BattleSlideBar, WorldUIBindPos, m_ImgFill)
public:
    void Show(Vec3 place); // full
    void SetProgress(float share);
protected:
    void OnCreate() override { object().SetLocalScale(0); }
private:
    Ref<engine::Image> m_ImgFill;
};
} // namespace game
