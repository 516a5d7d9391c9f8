#include "framework/extras/ui/Tip.h"

#include <algorithm>
#include <utility>

#include "framework/data/LanguageTable.h"
#include "framework/ui/UIDataTable.h"
#include "framework/ui/UIMgr.h"

namespace game {
using engine::Rect, engine::RectTransform;

void TipPanel::Show(const std::string& text, const SceneObject& about)
{
    if (!UIDataTable::Get(int(EngineUI::TipPanel)))
        UIDataTable::AddPanelData(EngineUI::TipPanel, "TipPanel", true, 1);
    if (const RectTransform* const rect = RectTransform::Of(about)) {
        const auto corners = rect->corners();
        UIMgr::S().OpenPanel(Panels::TipPanel, text, corners[0], corners[2]);
    }
}

// Placed below the element, or above if there is no room. The tail points at it, even near the screen's edge.
void TipPanel::OnPanelOpen(std::string text, Vec3 lowCorner, Vec3 highCorner)
{
    constexpr float MARGIN = 16, OVERLAP = 6, PADDING = 36, SHOWN = 8;
    m_left = SHOWN;
    m_dialogs = UIMgr::S().openDialogCount();
    m_Text->SetText(std::move(text));
    const float width = m_Bubble->size().x;
    m_Bubble->SetSize({width, m_Text->wantedSize(width - PADDING).y + PADDING});
    const Rect screen = RectTransform::Of(object())->rect();
    const Vec3 low = object().ToLocal(lowCorner), high = object().ToLocal(highCorner);
    const Vec2 half = m_Bubble->size() / 2.0f;
    const float tail = m_Tail->size().y - OVERLAP;
    const bool isBelow = low.y - tail - 2 * half.y > screen.min.y;
    const float edge = isBelow ? low.y : high.y, side = isBelow ? -1 : 1, middle = (low.x + high.x) / 2;
    m_Bubble->object().SetLocalPosition(
        {std::clamp(middle, screen.min.x + half.x + MARGIN, screen.max.x - half.x - MARGIN),
         edge + side * (tail + half.y), 0});
    m_Tail->object().SetLocalPosition({middle, edge + side * m_Tail->size().y / 2, 0});
    m_Tail->object().SetLocalAngles({0, 0, isBelow ? 180.0f : 0.0f});
}

// Also closes after a while, because players who use the keyboard don't tap.
void TipPanel::OnFrame(float seconds)
{
    const int dialogs = UIMgr::S().openDialogCount();
    const bool isOver = m_left > 0 && (m_left -= seconds) <= 0;
    if (std::exchange(m_dialogs, dialogs) != dialogs || isOver)
        HideSelfWithAnim();
}

void TipButton::OnPointerClick() { TipPanel::Show(TDLanguageTable::Get(m_Key), object()); }
} // namespace game
