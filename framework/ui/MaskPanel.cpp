#include "framework/ui/MaskPanel.h"

#include "engine/ui/UiTweens.h"

namespace game {
void MaskPanel::OnUIInit() { m_OriginColor = m_BgImage->color(); }

void MaskPanel::OnOpen() { m_BgImage->SetAlpha(0); }

void MaskPanel::OnParamUpdate() { FadeTo(m_BgImage, m_OriginColor.a, 0.2f).Unscaled(); }
void MaskPanel::FadeOut() { FadeTo(m_BgImage, 0, 0.15f).Unscaled(); } // as fast as dialogs hide
} // namespace game
