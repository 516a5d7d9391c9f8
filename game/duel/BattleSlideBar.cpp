#include "game/duel/BattleSlideBar.h"

#include <algorithm>

#include "engine/ui/RectTransform.h"
#include "engine/ui/UiTweens.h"

namespace game {
void BattleSlideBar::Show(Vec3 place)
{
    SetFollowPosition(place);
    m_ImgFill->SetFill(1);
    engine::ScaleTo(object(), 1, 0.2f);
}

void BattleSlideBar::OnLateFrame(float seconds)
{
    constexpr float MARGIN = 16;
    WorldUIBindPos::OnLateFrame(seconds);
    const engine::Rect screen = object().parent()->Find<engine::RectTransform>()->rect();
    const float space = object().Find<engine::RectTransform>()->size().x / 2 + MARGIN;
    Vec3 place = object().localPosition();
    place.x = std::clamp(place.x, screen.min.x + space, screen.max.x - space);
    object().SetLocalPosition(place);
}

void BattleSlideBar::SetProgress(float share) { engine::FillTo(m_ImgFill, share, 0.3f); }
} // namespace game
