#include "engine/ui/FlatTree.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/RectTransform.h"

namespace engine {
namespace {
constexpr Rect EVERYWHERE{Vec2(-8000), Vec2(8000)};

struct Branch { // what an object inherits from its ancestors
    const SceneObject* parent = nullptr;
    Affine place;
    Rect outer, clip = EVERYWHERE;
    Color ground{1};
    float opacity = 1;
    int sceneLayer = 0;
    bool swallowsTouches = false;
    std::size_t layer = 0;
};

class Walk {
public:
    void Start()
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

    void Visit(SceneObject& object, Branch branch, Canvas* root, bool isRoot = false)
    {
        RectTransform* const rect = RectTransform::Of(object);
        if (object.layerNumber() != 0)
            branch.sceneLayer = object.layerNumber();
        if (rect)
            Enter(*rect, branch, root, isRoot);
        else
            branch.place = branch.place * PlaceOf(object);
        branch.parent = &object;
        for (int i = 0; i < object.childCount(); ++i)
            if (SceneObject& child = object.child(i); child.isActiveInScene())
                Visit(child, branch, root);
    }

    // Lays out one object and records its graphic. Updates `branch` for the object's children.
    void Enter(RectTransform& rect, Branch& branch, Canvas* root, bool isRoot)
    {
        const RectTransform::Parts& parts = rect.parts();
        if (isRoot) {
            root->Fit(rect);
            rect.Follow({}, branch.parent);
            if (root->camera())
                branch.clip = rect.settled();
        } else {
            rect.Follow(branch.outer, branch.parent);
            branch.place = branch.place * PlaceOf(rect.object(), rect.zoom, rect.shift);
        }
        branch.outer = rect.settled();
        const bool isShown = !parts.canvas || parts.canvas->isEnabled();
        branch.opacity *= isShown ? rect.opacity : 0;
        branch.swallowsTouches |= rect.swallowsTouches;
        if (parts.canvas && (isRoot || parts.canvas->hasOwnOrder))
            branch.layer = AddLayer(root, parts.canvas, parts.tester, parts.canvas->order());
        if (rect.lift)
            branch.layer = AddLayer(root, m_layers[branch.layer].canvas, m_layers[branch.layer].tester, *rect.lift);

        if (const Graphic* const graphic = parts.graphic; graphic && graphic->isActive()) {
            m_layers[branch.layer].items.push_back({graphic, &rect, branch.place, branch.clip, branch.ground,
                                                    branch.opacity, branch.sceneLayer, branch.swallowsTouches});
            if (graphic->isTextBackground())
                branch.ground = graphic->shownColor.value_or(graphic->color());
        }
        if (parts.mask)
            branch.clip = Common(branch.clip, branch.place.Bounds(branch.outer));
        if (parts.group && parts.group->isEnabled())
            parts.group->Arrange(rect);
    }

    std::vector<FlatTree::Layer> m_layers;
    std::vector<const FlatTree::Layer*> m_sorted;
    std::size_t m_count = 0;
};

Walk& treeWalk()
{
    static auto& walk = *new Walk;
    return walk;
}
} // namespace

const std::vector<const FlatTree::Layer*>& FlatTree::Build()
{
    treeWalk().Start();
    return treeWalk().sorted();
}

const std::vector<const FlatTree::Layer*>& FlatTree::layers() { return treeWalk().sorted(); }

std::vector<FlatTree::Touched> FlatTree::Hits(Vec2 screen, const Canvas* only)
{
    std::vector<Touched> hits;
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
            if (!item->graphic->isTouched || item->opacity <= 0 || !item->clip.has(*point))
                continue;
            const std::optional<Vec2> local = item->place.Back(*point);
            if (local && item->rect->settled().has(*local) && item->graphic->isHitAt(*local))
                hits.push_back({&item->graphic->object(), item->swallowsTouches});
        }
    }
    return hits;
}
} // namespace engine
