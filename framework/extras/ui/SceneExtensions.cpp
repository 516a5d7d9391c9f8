#include "framework/extras/ui/SceneExtensions.h"

#include <limits>
#include <optional>

#include "engine/physics/Collider.h"
#include "engine/platform/Device.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Spawn.h"
#include "framework/ui/UIMgr.h"

namespace game {
using engine::Body, engine::Mat4, engine::MeshRenderer;

void SceneExtensions::IterateSceneObject(SceneObject& object, const std::function<void(SceneObject&)>& call)
{
    std::vector<Ref<SceneObject>> queue{object};
    for (std::size_t i = 0; i < queue.size(); ++i) {
        const Ref<SceneObject> next = queue[i];
        if (!next)
            continue;
        for (const Ref<SceneObject>& child : next->children())
            queue.push_back(child);
        call(*next);
    }
}

void SceneExtensions::SwitchLayerRecursively(SceneObject& object, int newLayer, int oldLayer)
{
    if (object.layerNumber() == oldLayer)
        IterateSceneObject(object, [newLayer, oldLayer](SceneObject& part) {
            if (part.layerNumber() == oldLayer)
                part.SetLayer(newLayer);
        });
}

bool SceneExtensions::IsMyChild(const SceneObject& above, const SceneObject& object)
{
    Ref<SceneObject> next = object.parent();
    while (next && next.get() != &above)
        next = next->parent();
    return bool(next);
}

std::vector<Ref<SceneObject>> SceneExtensions::FindChildrenRecursively(SceneObject& object, std::string_view name)
{
    std::vector<Ref<SceneObject>> found;
    IterateSceneObject(object, [&found, name](SceneObject& part) {
        if (part.name() == name)
            found.emplace_back(part);
    });
    return found;
}

void SceneExtensions::DestroyChildren(SceneObject& object)
{
    for (const Ref<SceneObject>& child : object.children())
        child->Destroy();
}

void SceneExtensions::SampleAnim(engine::Animator& figure, const Asset<engine::Clip>& clip, float share, int layer)
{
    engine::PlayingClip& pose = figure.Play(layer, clip, 0);
    pose.Advance(share * pose.seconds(), false);
    pose.speed = 0;
}

static const engine::Template* OriginalOf(const SceneObject& object) // null if it wasn't spawned
{
    const auto* const original = static_cast<const Asset<engine::Template>*>(object.pool().get());
    return original ? original->get() : nullptr;
}

bool SceneExtensions::DespawnAllByPool(const SceneObject& instance)
{
    const engine::Template* const original = OriginalOf(instance);
    std::vector<Ref<SceneObject>> all;
    if (original)
        for (const Ref<SceneObject>& root : engine::Scene::roots())
            IterateSceneObject(*root, [&all, original](SceneObject& object) {
                if (OriginalOf(object) == original)
                    all.emplace_back(object);
            });
    for (const Ref<SceneObject>& object : all)
        engine::Despawn(object); // harmless if it is pooled already
    return original;
}

template <class T, class Call> static void ForEach(const SceneObject& object, Call call) // only active ones
{
    for (const Ref<T>& part : object.FindAllBelow<T>())
        if (part->object().isActiveInScene())
            call(*part);
}

void SceneExtensions::SetRigidBodiesKinematic(SceneObject& object, bool isKinematic)
{
    ForEach<Body>(object, [isKinematic](Body& body) {
        const bool stays = isKinematic || body.object().tag() == STAY_KINEMATIC;
        body.SetMotion(stays ? engine::Motion::Kinematic : engine::Motion::Dynamic);
    });
}

void SceneExtensions::SetColliderEnable(SceneObject& object, bool isEnabled)
{
    ForEach<engine::Collider>(object, [isEnabled](engine::Collider& shape) { shape.SetEnabled(isEnabled); });
}

void SceneExtensions::AddRigidBodiesForce(SceneObject& object, Vec3 force, engine::ForceMode mode)
{
    ForEach<Body>(object, [force, mode](Body& body) { body.AddForce(force, mode); });
}

void SceneExtensions::SetRigidBodiesDrag(SceneObject& object, float linear, float angular)
{
    ForEach<Body>(object, [linear, angular](Body& body) { body.SetDrag(linear, angular); });
}

namespace {
struct Box {
    Vec3 min{std::numeric_limits<float>::max()}, max{std::numeric_limits<float>::lowest()};
};
} // namespace

static std::optional<Box> BoxOf(const MeshRenderer& renderer)
{
    const engine::Asset<engine::Model>& model = renderer.shown();
    if (!model || model->parts.empty())
        return std::nullopt;
    const auto mesh = model->ReadMesh();
    Box box;
    for (const engine::ModelPart& part : model->parts) {
        const Mat4 toWorld = renderer.object().world() * model->RestMatrix(part.node);
        for (std::uint32_t i = part.first; i < part.first + part.count; ++i) {
            const auto& corner = mesh->vertices.at(mesh->indices.at(i)).place;
            const Vec3 point(toWorld * engine::Vec4(Vec3(corner[0], corner[1], corner[2]) * part.step, 1));
            box = {glm::min(box.min, point), glm::max(box.max, point)};
        }
    }
    return box;
}

Vec3 SceneExtensions::GetMeshSize(const SceneObject& object)
{
    const Ref<MeshRenderer> own = object.Find<MeshRenderer>();
    const std::optional<Box> box = own ? BoxOf(*own) : std::nullopt;
    return box ? box->max - box->min : Vec3(0);
}

Vec3 SceneExtensions::GetMeshCenter(const SceneObject& object)
{
    Vec3 sum(0);
    float count = 0;
    ForEach<MeshRenderer>(object, [&](const MeshRenderer& renderer) {
        if (const std::optional<Box> box = BoxOf(renderer)) {
            sum += (box->min + box->max) * 0.5f;
            ++count;
        }
    });
    return count > 0 ? sum / count : object.position();
}

void SceneExtensions::LookAtXZ(SceneObject& object, Vec3 point)
{
    object.LookAt({point.x, object.position().y, point.z});
}

Vec3 SceneExtensions::UIPosToScenePos(Vec3 flat, float depth)
{
    const Ref<engine::Camera> world = engine::Camera::Main();
    const Vec3 seen = UIMgr::S().uiRoot().uiCamera()->ToViewport(flat);
    return world ? world->ToWorld({seen.x, seen.y, depth}) : Vec3(0);
}

static float PixelsPerUnit()
{
    constexpr float REFERENCE_DPI = 160;
    const float dpi = engine::Device::dpi();
    return dpi > 0 ? dpi / REFERENCE_DPI : 1;
}
float SceneExtensions::Pixel2DP(float pixels) { return pixels / PixelsPerUnit(); }
float SceneExtensions::DP2Pixel(float units) { return units * PixelsPerUnit(); }
} // namespace game
