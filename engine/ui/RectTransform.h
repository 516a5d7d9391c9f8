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

// Where a flat thing lies within its parent. Its anchors are two corners in shares of the parent's rectangle, (0, 0)
// being the lower left one; its place is the way from there to its own pivot, its size what it adds to their distance.
// 100 units of a canvas are one of the world. The object's own local place is the same thing seen from the parent's
// pivot: both may be read and written, by tweens too. Reading a place or a size finishes the layout first.
class RectTransform : public Component {
    COMPONENT(RectTransform, Component, m_anchorMin, m_anchorMax, m_pivot, m_sizeDelta, m_reference, m_seen, opacity,
              isDeaf, fitsWidth, fitsHeight, grow, isLoose)
public:
    float opacity = 1;       // of it and all below
    bool isDeaf = false;     // it and all below swallow touches
    bool fitsWidth = false;  // as wide as its text, picture or children need, but no less than its own size …
    bool fitsHeight = false; // … and as high
    float grow = 0;          // its part of the space that is left over in a row or column
    bool isLoose = false;    // rows, columns and grids leave it alone

    Vec2 size() const;
    void SetSize(Vec2 size); // keeps the anchors
    Vec2 place() const;
    void SetPlace(Vec2 anchored);
    Rect rect() const; // around its own pivot

    Vec2 anchorMin() const { return m_anchorMin; }
    Vec2 anchorMax() const { return m_anchorMax; }
    Vec2 pivot() const { return m_pivot; }
    Vec2 sizeDelta() const { return m_sizeDelta; }
    void SetAnchors(Vec2 min, Vec2 max); // place and size delta stay
    void SetPivot(Vec2 pivot);
    void SetSizeDelta(Vec2 delta);
    Vec2 offsetMin() const { return place() - m_sizeDelta * m_pivot; } // from the lower left anchor to the own corner
    Vec2 offsetMax() const { return offsetMin() + m_sizeDelta; }
    void SetOffsets(Vec2 min, Vec2 max);

    std::array<Vec3, 4> corners() const;            // in the world: lower left, upper left, upper right, lower right
    std::optional<Vec2> ToLocal(Vec2 screen) const; // a point of the screen in its own space; none when nobody shows it

    static RectTransform* Of(const SceneObject& object); // null for a thing that isn't flat

    // ---- for the layout itself
    struct Parts { // what else stands on the same object
        Graphic* graphic = nullptr;
        Canvas* canvas = nullptr;
        HitTester* tester = nullptr;
        Mask* mask = nullptr;
        LayoutGroup* group = nullptr;
    };
    const Parts& parts() const;
    void Follow(const Rect& outer, const SceneObject* parent); // takes its place in the parent's rectangle
    void PutIn(const Rect& place, const Rect& outer);          // by a row, column or grid
    Vec2 wantedSize(Vec2 given) const;
    Rect settled() const { return {-m_pivot * m_size, (Vec2(1) - m_pivot) * m_size}; }

    void BeRoot(Vec2 size); // of a canvas

    float zoom = 1; // only seen: neither the layout nor its place knows of these two
    Vec2 shift{0};
    std::optional<int> lift; // drawn and hit at this order, out of its canvas
protected:
    void OnCreate() override { m_given.reset(); } // a pool has put it back to where its original stands
private:
    void Settle() const;

    Vec2 m_anchorMin{0.5f}, m_anchorMax{0.5f}, m_pivot{0.5f}, m_sizeDelta{0};
    Vec2 m_reference{0}; // the anchors' point, from the parent's pivot
    Vec2 m_seen{0};      // the local place that belongs to it: another one was written from outside
    Vec2 m_size{0};
    const SceneObject* m_parent = nullptr; // only compared
    std::optional<Rect> m_given;
    mutable Parts m_parts;
    mutable std::size_t m_partsMark = 0;
};
} // namespace engine
