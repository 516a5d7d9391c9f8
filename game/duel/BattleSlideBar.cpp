#include "game/duel/BattleSlideBar.h"

#include "engine/ui/UiTweens.h"
#include "framework/ui/WorldUI.h"

namespace game {
void BattleSlideBar::Show(Vec3 world)
{
    m_ImgFill->SetFill(1);
    object().SetPosition(ScenePosToUIPos(world));
    engine::ScaleTo(object(), 1, 0.2f);
}

void BattleSlideBar::SetProgress(float share) { engine::FillTo(m_ImgFill, share, 0.3f); }
} // namespace game
