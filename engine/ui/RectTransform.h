#pragma once
#include <array>
#include <optional>

#include "engine/base/Rect.h"
#include "engine/scene/Component.h"

namespace engine {
class Canvas;
class Graphic;
class HitTester;
class LayoutGroup;
class Mask;

// Position and size of a flat object within its parent. The anchors are two points as fractions of the parent's
// rectangle, with (0, 0) at the lower left. The place is the offset from the anchors to the object's own pivot. The
// size delta is added to the distance between the anchors. 100 canvas units are one world unit. The object's local
// position describes the same place relative to the parent's pivot: both may be read and written, also by tweens.
// Reading a place or a size updates the layout first.
class RectTransform : public Component {
    COMPONENT(RectTransform, Component, m_anchorMin, m_anchorMax, m_pivot, m_sizeDelta, m_reference, m_seen, opacity,
              swallowsTouches, fitsWidth, fitsHeight, grow, isLoose)
public:
    float opacity = 1;            // of it and everything below
    bool swallowsTouches = false; // it and everything below swallow touches
    bool fitsWidth = false;       // as wide as its text, picture or children need, but at least its own width
    bool fitsHeight = false;      // the same for the height
    float grow = 0;               // its share of the free space in a row or column
    bool isLoose = false;         // ignored by rows, columns and grids

    Vec2 size() const;
    void SetSize(Vec2 size); // keeps the anchors
    Vec2 place() const;
    void SetPlace(Vec2 anchored);
    Rect rect() const; // relative to its own pivot

    Vec2 anchorMin() const { return m_anchorMin; }
    Vec2 anchorMax() const { return m_anchorMax; }
    Vec2 pivot() const { return m_pivot; }
    Vec2 sizeDelta() const { return m_sizeDelta; }
    void SetAnchors(Vec2 min, Vec2 max); // keeps place and size delta
    void SetPivot(Vec2 pivot);
    void SetSizeDelta(Vec2 delta);
    Vec2 offsetMin() const { return place() - m_sizeDelta * m_pivot; } // from the lower left anchor to its own corner
    Vec2 offsetMax() const { return offsetMin() + m_sizeDelta; }
    void SetOffsets(Vec2 min, Vec2 max);

    std::array<Vec3, 4> corners() const;            // in the world: lower left, upper left, upper right, lower right
    std::optional<Vec2> ToLocal(Vec2 screen) const; // a screen point in its own space; none if no camera shows it

    static RectTransform* Of(const SceneObject& object); // null if the object isn't flat

    // ---- for the layout code
    struct Parts { // other components on the same object
        Graphic* graphic = nullptr;
        Canvas* canvas = nullptr;
        HitTester* tester = nullptr;
        Mask* mask = nullptr;
        LayoutGroup* group = nullptr;
    };
    const Parts& parts() const;
    void FitInto(const Rect& outer, const SceneObject* parent); // updates it to the parent's rectangle
    void PlaceInGroup(const Rect& place, const Rect& outer);    // called by a row, column or grid
    Vec2 wantedSize(Vec2 given) const;
    Rect currentRect() const { return {-m_pivot * m_size, (Vec2(1) - m_pivot) * m_size}; }

    void SetRootSize(Vec2 size); // of a canvas

    float zoom = 1; // zoom and shift are only visual: they don't affect the layout or the place
    Vec2 shift{0};
    std::optional<int> orderOverride; // drawn and hit at this order instead of the canvas's
protected:
    void OnCreate() override { m_groupRect.reset(); } // a pooled object has been reset to the position of its original
private:
    void UpdateLayout() const;

    Vec2 m_anchorMin{0.5f}, m_anchorMax{0.5f}, m_pivot{0.5f}, m_sizeDelta{0};
    Vec2 m_reference{0}; // position of the anchors, relative to the parent's pivot
    Vec2 m_seen{0};      // the local position set last; a different one was written from outside
    Vec2 m_size{0};
    const SceneObject* m_parent = nullptr; // only compared, never dereferenced
    std::optional<Rect> m_groupRect;       // set by a row, column or grid
    mutable Parts m_parts;
    mutable std::size_t m_partsMark = 0;
};
} // namespace engine
