#pragma once
#include "engine/base/Rect.h"
#include "engine/scene/Component.h"

namespace engine {
class RectTransform;

enum class LayoutKind { Row, Column, Grid };
enum class Alignment { TopLeft, Top, TopRight, Left, Middle, Right, BottomLeft, Bottom, BottomRight };
Vec2 ShareOf(Alignment alignment); // (0, 0) is the lower left corner

// Arranges the active children one after another. Inactive ones leave no gap.
class LayoutGroup : public Component {
    COMPONENT(LayoutGroup, Component, kind, gap, padding, alignment, columns, fills)
public:
    LayoutKind kind = LayoutKind::Column;
    Vec2 gap{0};
    Vec4 padding{0};                          // left, top, right, bottom
    Alignment alignment = Alignment::TopLeft; // of the whole content, and of each child across the row or column
    int columns = 0;                          // of a grid; 0: as many as fit
    bool fills = false;                       // children are as wide as the column, or as high as the row

    Vec2 wantedSize() const; // of all children with gaps and padding
    void Arrange(const RectTransform& own) const;
private:
    struct Line;
    void ArrangeGrid(const Rect& outer, const Rect& inner) const;
};
} // namespace engine
