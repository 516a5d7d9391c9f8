#pragma once
#include <vector>

#include "engine/base/Rect.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Canvas;
class Graphic;
class HitTester;
class RectTransform;

// All that canvases show, laid out and in the order of drawing. Built from scratch: the whole walk costs less than
// keeping books about what has changed. Good until the next call that may destroy something.
class FlatTree {
public:
    struct Item {
        const Graphic* graphic;
        const RectTransform* rect;
        Affine place; // in its root canvas
        Rect clip;
        Color ground; // of the picture it lies on
        float opacity;
        int layer; // of the scene; a thing on none of its own has that of the one above
        bool isDeaf;
    };
    struct Layer {
        Canvas* root;
        const Canvas* canvas;
        const HitTester* tester; // null: takes no touches
        int order;
        std::vector<Item> items;
    };

    static const std::vector<const Layer*>& Build();  // lowest first
    static const std::vector<const Layer*>& layers(); // as they were built last

    // Who is hit at a point of the screen: the uppermost first. Only on one canvas, when given; then also what takes no
    // touches now.
    struct Touched {
        SceneObject* object = nullptr;
        bool isDeaf = false;
    };
    static std::vector<Touched> Hits(Vec2 screen, const Canvas* only = nullptr);
};
} // namespace engine
