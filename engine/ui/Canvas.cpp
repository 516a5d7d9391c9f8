#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/ui/FlatTree.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/WorldCanvas.h"

namespace engine {
static constexpr float UNITS = 100; // canvas units per world unit

static std::vector<Canvas*>& ActiveCanvases()
{
    static auto& all = *new std::vector<Canvas*>;
    return all;
}

const std::vector<Canvas*>& Canvas::All() { return ActiveCanvases(); }

Canvas::~Canvas() { std::erase(ActiveCanvases(), this); }

void Canvas::OnEnable()
{
    ActiveCanvases().push_back(this);
    if (!m_camera && isRoot())
        object().FindOrAdd<WorldCanvas>().SetSortingOrder(m_order);
}

void Canvas::OnDisable() { std::erase(ActiveCanvases(), this); }

Ref<Canvas> Canvas::Above(const SceneObject& object)
{
    for (const SceneObject* above = &object; above; above = above->parent().get())
        if (const RectTransform* const rect = RectTransform::Of(*above); rect && rect->parts().canvas)
            return *rect->parts().canvas;
    return nullptr;
}

bool Canvas::isRoot() const
{
    const SceneObject* const parent = object().parent().get();
    return !parent || !Above(*parent);
}

Ref<Camera> Canvas::camera() const
{
    if (m_camera)
        return m_camera;
    const SceneObject* const parent = object().parent().get();
    const Ref<Canvas> above = parent ? Above(*parent) : nullptr;
    return above ? above->camera() : nullptr;
}

// The reference size is always in view; taller and wider screens show more.
void Canvas::Fit(RectTransform& rect)
{
    if (!m_camera)
        return;
    Camera& camera = *m_camera;
    const Vec2 window = glm::max(Window::size(), Vec2(1));
    const float aspect = window.x / window.y, height = std::max(reference.y, reference.x / aspect);
    camera.isOrthographic = true;
    camera.halfHeight = height / 2 / UNITS;
    rect.SetRootSize({height * aspect, height});
    object().SetPosition(camera.position() + camera.object().forward() * distance);
    object().SetRotation(camera.object().rotation());
    object().SetLocalScale(1 / UNITS);
}

// Intersects the view ray through a screen point with the plane of a flat object.
std::optional<Vec2> Canvas::ToLocal(const SceneObject& object, Vec2 screen)
{
    const Ref<Canvas> canvas = Above(object);
    const Ref<Camera> own = canvas ? canvas->camera() : nullptr, camera = own ? own : Camera::Main();
    if (!camera)
        return std::nullopt;
    const Vec3 near = object.ToLocal(camera->ScreenToWorld({screen, camera->nearest}));
    const Vec3 direction = object.ToLocal(camera->ScreenToWorld({screen, camera->nearest + 1})) - near;
    const Vec3 hit = near - direction * (near.z / direction.z);
    return isFinite(hit) ? std::optional(Vec2(hit)) : std::nullopt;
}

std::vector<Ref<SceneObject>> HitTester::HitsAt(Vec2 screen) const
{
    std::vector<Ref<SceneObject>> hits;
    if (const Ref<Canvas> canvas = object().Find<Canvas>())
        for (const FlatTree::Hit& hit : FlatTree::Hits(screen, canvas.get()))
            hits.emplace_back(*hit.object);
    return hits;
}

bool HitTester::Hits(Vec2 screen, const Ref<SceneObject>& widget) const
{
    return std::ranges::any_of(HitsAt(screen), [&widget](const Ref<SceneObject>& hit) {
        for (Ref<SceneObject> object = hit; object; object = object->parent())
            if (object == widget)
                return true;
        return false;
    });
}

OrderOverride::OrderOverride(const Ref<SceneObject>& widget, int order)
    : m_widget(widget ? widget->Find<RectTransform>() : nullptr)
{
    if (m_widget)
        m_before = std::exchange(m_widget->orderOverride, order);
}

OrderOverride& OrderOverride::operator=(OrderOverride&& other) noexcept
{
    std::swap(m_widget, other.m_widget);
    std::swap(m_before, other.m_before);
    return *this;
}

OrderOverride::~OrderOverride()
{
    if (m_widget)
        m_widget->orderOverride = m_before;
}
} // namespace engine
