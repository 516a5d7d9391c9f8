#include "framework/shelf/ui/Tip.h"

#include <algorithm>

#include "framework/data/LanguageTable.h"
#include "framework/ui/UIDataTable.h"
#include "framework/ui/UIMgr.h"

namespace game {
using engine::Rect, engine::RectTransform;

void TipPanel::Show(std::string text, const SceneObject& about)
{
    constexpr int TIP = int(EngineUI::LightMessagePanel);
    if (!UIDataTable::Get(TIP))
        UIDataTable::AddPanelData(EngineUI::LightMessagePanel, "TipPanel", true, 1);
    if (const RectTransform* const rect = RectTransform::Of(about)) {
        const auto corners = rect->corners();
        UIMgr::S().OpenPanel(TIP, {std::move(text), corners[0], corners[2]});
    }
}

// Below the thing, or above where there is no room; its tail points there, however near to an edge that is.
void TipPanel::OnPanelOpen(const Args& args) // text, two corners of the thing in the world
{
    constexpr float MARGIN = 16, OVERLAP = 6, PADDING = 36;
    m_Text->SetText(args.Text(0));
    const float width = m_Bubble->size().x;
    m_Bubble->SetSize({width, m_Text->wantedSize(width - PADDING).y + PADDING});
    const Rect screen = RectTransform::Of(object())->rect();
    const Vec3 low = object().ToLocal(args.Point(1)), high = object().ToLocal(args.Point(2));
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

void TipButton::OnPointerClick() { TipPanel::Show(TDLanguageTable::Get(m_Key), object()); }
} // namespace game
