#include "game/duel/BattleSlideBar.h"

#include "engine/ui/UiTweens.h"

namespace game {
void BattleSlideBar::Show(Vec3 place)
{
    SetFollowPosition(place);
    m_ImgFill->SetFill(1);
    engine::ScaleTo(object(), 1, 0.2f);
}

void BattleSlideBar::SetProgress(float share) { engine::FillTo(m_ImgFill, share, 0.3f); }
} // namespace game
