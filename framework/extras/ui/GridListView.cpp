#include "framework/extras/ui/GridListView.h"

#include <algorithm>

namespace game {
int UGridListView::perLine() const
{
    if (m_PerLine > 0)
        return m_PerLine;
    const int across = 1 - axis();
    return std::max(1,
                    int((viewSize()[across] + spacing[across]) / std::max(1.0f, itemSize()[across] + spacing[across])));
}

Vec2 UGridListView::GetContentSize() const
{
    const int along = axis(), lines = (count() + perLine() - 1) / perLine();
    Vec2 size = viewSize();
    size[along] =
        float(lines) * itemSize()[along] + float(std::max(0, lines - 1)) * spacing[along] + 2 * padding[along];
    return size;
}

Vec2 UGridListView::GetItemPlace(int index) const
{
    const int along = axis(), across = 1 - along;
    Vec2 line;
    line[along] = float(index / perLine());
    line[across] = float(index % perLine());
    return padding + itemSize() / 2.0f + line * (itemSize() + spacing);
}
} // namespace game
