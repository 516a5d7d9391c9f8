#pragma once
#include <vector>

#include "engine/base/Rect.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Canvas;
class Graphic;
class HitTester;
class RectTransform;

// Everything that canvases show, laid out and in drawing order. It is built from scratch, which costs less than
// tracking changes. Valid until the next call that may destroy an object.
class FlatTree {
public:
    struct Item {
        const Graphic* graphic;
        const RectTransform* rect;
        Affine place; // in its root canvas
        Rect clip;
        Color background; // colour of the picture below it
        float opacity;
        int layer; // layer of the scene; inherited if the object has none
        bool swallowsTouches;
    };
    struct Layer {
        Canvas* root;
        const Canvas* canvas;
        const HitTester* tester; // null: takes no touches
        int order;
        std::vector<Item> items;
    };

    static const std::vector<const Layer*>& Build();  // lowest first
    static const std::vector<const Layer*>& layers(); // as last built

    // Objects that are hit at a screen point, topmost first. With `only`, just those on that canvas, even if it takes
    // no touches at the moment.
    struct Hit {
        SceneObject* object = nullptr;
        bool swallowsTouches = false;
    };
    static std::vector<Hit> Hits(Vec2 screen, const Canvas* only = nullptr);
};
} // namespace engine
