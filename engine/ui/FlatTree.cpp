#include "engine/ui/FlatTree.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/RectTransform.h"

namespace engine {
namespace {
constexpr Rect EVERYWHERE{Vec2(-8000), Vec2(8000)};

struct Inherited { // values that an object gets from its ancestors
    const SceneObject* parent = nullptr;
    Affine place;
    Rect outer, clip = EVERYWHERE;
    Color background{1};
    float opacity = 1;
    int sceneLayer = 0;
    bool swallowsTouches = false;
    std::size_t layer = 0;
};

class TreeBuilder {
public:
    void Build()
    {
        m_count = 0;
        for (Canvas* canvas : Canvas::All())
            if (canvas->isRoot())
                Visit(canvas->object(), {.parent = canvas->object().parent().get()}, canvas, true);
        m_sorted.clear();
        for (std::size_t i = 0; i < m_count; ++i)
            m_sorted.push_back(&m_layers[i]);
        std::ranges::stable_sort(m_sorted, {}, [](const FlatTree::Layer* layer) { return layer->order; });
    }
    const std::vector<const FlatTree::Layer*>& sorted() const { return m_sorted; }
private:
    std::size_t AddLayer(Canvas* root, const Canvas* canvas, const HitTester* tester, int order)
    {
        if (m_count == m_layers.size())
            m_layers.emplace_back();
        FlatTree::Layer& layer = m_layers[m_count]; // keeps its memory from frame to frame
        layer.root = root;
        layer.canvas = canvas;
        layer.tester = tester;
        layer.order = order;
        layer.items.clear();
        return m_count++;
    }

    static Affine PlaceOf(const SceneObject& object, float zoom = 1, Vec2 shift = Vec2(0))
    {
        const Vec3 scale = object.localScale() * zoom;
        const Vec2 at = Vec2(object.localPosition()) + shift;
        const Quat turn = object.localRotation();
        if (turn == NO_ROTATION)
            return {{scale.x, 0}, {0, scale.y}, at};
        return {Vec2(turn * Vec3(scale.x, 0, 0)), Vec2(turn * Vec3(0, scale.y, 0)), at};
    }

    void Visit(SceneObject& object, Inherited inherited, Canvas* root, bool isRoot = false)
    {
        RectTransform* const rect = RectTransform::Of(object);
        if (object.layerNumber() != 0)
            inherited.sceneLayer = object.layerNumber();
        if (rect)
            LayOut(*rect, inherited, root, isRoot);
        else
            inherited.place = inherited.place * PlaceOf(object);
        inherited.parent = &object;
        for (int i = 0; i < object.childCount(); ++i)
            if (SceneObject& child = object.child(i); child.isActiveInScene())
                Visit(child, inherited, root);
    }

    // Lays out one object and records its graphic. Updates `inherited` for the object's children.
    void LayOut(RectTransform& rect, Inherited& inherited, Canvas* root, bool isRoot)
    {
        const RectTransform::Parts& parts = rect.parts();
        if (isRoot) {
            root->Fit(rect);
            rect.FitInto({}, inherited.parent);
            if (root->camera())
                inherited.clip = rect.currentRect();
        } else {
            rect.FitInto(inherited.outer, inherited.parent);
            inherited.place = inherited.place * PlaceOf(rect.object(), rect.zoom, rect.shift);
        }
        inherited.outer = rect.currentRect();
        const bool isShown = !parts.canvas || parts.canvas->isEnabled();
        inherited.opacity *= isShown ? rect.opacity : 0;
        inherited.swallowsTouches |= rect.swallowsTouches;
        if (parts.canvas && (isRoot || parts.canvas->hasOwnOrder))
            inherited.layer = AddLayer(root, parts.canvas, parts.tester, parts.canvas->order());
        if (rect.orderOverride)
            inherited.layer =
                AddLayer(root, m_layers[inherited.layer].canvas, m_layers[inherited.layer].tester, *rect.orderOverride);

        if (const Graphic* const graphic = parts.graphic; graphic && graphic->isActive()) {
            m_layers[inherited.layer].items.push_back({graphic, &rect, inherited.place, inherited.clip,
                                                       inherited.background, inherited.opacity, inherited.sceneLayer,
                                                       inherited.swallowsTouches});
            if (graphic->isTextBackground())
                inherited.background = graphic->shownColor.value_or(graphic->color());
        }
        if (parts.mask)
            inherited.clip = CommonArea(inherited.clip, inherited.place.Bounds(inherited.outer));
        if (parts.group && parts.group->isEnabled())
            parts.group->Arrange(rect);
    }

    std::vector<FlatTree::Layer> m_layers;
    std::vector<const FlatTree::Layer*> m_sorted;
    std::size_t m_count = 0;
};

TreeBuilder& treeBuilder()
{
    static auto& builder = *new TreeBuilder;
    return builder;
}
} // namespace

const std::vector<const FlatTree::Layer*>& FlatTree::Build()
{
    treeBuilder().Build();
    return treeBuilder().sorted();
}

const std::vector<const FlatTree::Layer*>& FlatTree::layers() { return treeBuilder().sorted(); }

std::vector<FlatTree::Hit> FlatTree::Hits(Vec2 screen, const Canvas* only)
{
    std::vector<Hit> hits;
    const auto& layers = Build();
    const Canvas* root = nullptr;
    std::optional<Vec2> point;
    for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
        const Layer& canvas = **layer;
        if (only ? canvas.canvas != only : !canvas.tester || !canvas.tester->isActive())
            continue;
        if (std::exchange(root, canvas.root) != canvas.root)
            point = Canvas::ToLocal(canvas.root->object(), screen);
        if (!point)
            continue;
        for (auto item = canvas.items.rbegin(); item != canvas.items.rend(); ++item) {
            if (!item->graphic->takesTouches || item->opacity <= 0 || !item->clip.has(*point))
                continue;
            const std::optional<Vec2> local = item->place.ApplyInverse(*point);
            if (local && item->rect->currentRect().has(*local) && item->graphic->isHitAt(*local))
                hits.push_back({&item->graphic->object(), item->swallowsTouches});
        }
    }
    return hits;
}
} // namespace engine
