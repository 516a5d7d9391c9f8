#include "game/duel/BattleSlideBar.h"

#include "engine/ui/UiTweens.h"

namespace game {
void BattleSlideBar::SetProgress(float share) { engine::FillTo(m_ImgFill, share, 0.3f); }
} // namespace game
