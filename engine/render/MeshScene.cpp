#include "engine/render/MeshScene.h"

#include <algorithm>

#include "engine/render/MeshModifiers.h"
#include "engine/render/MeshRenderer.h"

namespace engine {
namespace {
constexpr int QUIET = 45, MANY = 200; // frames without movement; new meshes at once, as when a place is loaded

struct SceneState {
    std::vector<MeshGroup*> groups;
    std::vector<MeshScene::Change> changes;
    int revision = 0, newMeshes = 0;
};

SceneState& sceneState()
{
    static SceneState& state = *new SceneState;
    return state;
}

// Surfaces that never become static: figures change in each frame, and belts cast no shadow.
bool isNeverStatic(const MeshGroup& group) { return group.surface == Surface::Skin || group.surface == Surface::Belt; }

void Report(const MeshGroup& group, const MeshEntry& entry, bool hasLeft)
{
    if (!group.isGround()) // the ground casts no shadow
        sceneState().changes.push_back({entry.middle, entry.radius, hasLeft});
}

void ReportLeaving(const MeshGroup& group, const MeshEntry& entry)
{
    ++sceneState().revision;
    Report(group, entry, true);
}

void MoveEntry(std::vector<MeshEntry>& from, std::size_t i, std::vector<MeshEntry>& to)
{
    to.push_back(from[i]);
    from[i] = from.back();
    from.pop_back();
}

// Moves the owner's static meshes to the moving ones. The owner's object was reported as changed, but possibly only its
// layer has changed.
void MakeOwnerMoving(MeshRenderer& owner, MeshGroup& group)
{
    for (std::size_t i = group.still.size(); i-- > 0;) {
        MeshEntry& entry = group.still[i];
        if (entry.owner != &owner)
            continue;
        const MeshEntry before = entry;
        if (!entry.UpdateTransform()) {
            entry.layer = std::uint8_t(owner.object().layerNumber());
            sceneState().revision += entry.layer != before.layer;
            continue;
        }
        ReportLeaving(group, before);
        entry.quietFrames = 0;
        owner.object().Watch(Watcher::Render, false);
        MoveEntry(group.still, i, group.moving);
    }
}

void MakeStatic(MeshGroup& group, std::size_t i)
{
    ++sceneState().revision;
    group.moving[i].owner->object().Watch(Watcher::Render);
    MoveEntry(group.moving, i, group.still);
}

void UpdateGroup(MeshGroup& group, bool areAllNew)
{
    for (std::size_t i = group.moving.size(); i-- > 0;) {
        MeshEntry& entry = group.moving[i];
        const bool isNew = entry.quietFrames < 0;
        entry.quietFrames = entry.UpdateTransform() ? 0 : entry.quietFrames + 1;
        const bool isQuiet = entry.quietFrames > 0 && entry.quietFrames % QUIET == 0; // repeated while it waits
        // Moving objects would leave their shadow behind. One that has just started to move is at 1 here, since
        // MakeOwnerMoving has already called UpdateTransform.
        const bool isTakenAtOnce = areAllNew && (isNew || entry.quietFrames > 1);
        if (isNeverStatic(group) || !(isQuiet || isTakenAtOnce))
            continue;
        Report(group, entry, false);
        if (isTakenAtOnce || group.isGround())
            MakeStatic(group, i);
    }
}

// Packs the normal's components into one number, a byte each. Rounding tilts the plane slightly, so it is fixed at a
// point near the object.
void FillCutPlane(const SceneObject& object, MeshInstance& instance)
{
    const Vec4 plane = object.Find<ClipPlane>()->plane();
    const Vec3 normal(plane), place = object.position();
    const Vec3 steps = glm::round(normal * 127.0f), bytes = steps + 127.0f;
    instance.pose = bytes.x + bytes.y * 256 + bytes.z * 65536;
    instance.offset = glm::dot(steps, place - normal * (glm::dot(normal, place) + plane.w));
}

void FillInstance(const MeshRenderer& owner, bool isCut, MeshInstance& instance)
{
    const Color tint = glm::clamp(owner.color(), Color(0), Color(1));
    const Color color = tint * tint * 255.0f + 0.5f; // from screen colours to linear light
    instance.tint = {std::uint8_t(color.r), std::uint8_t(color.g), std::uint8_t(color.b), std::uint8_t(color.a)};
    if (isCut)
        return FillCutPlane(owner.object(), instance);
    const Vec3 feet = owner.feet();
    instance.pose = feet.x;
    instance.offset = feet == MeshRenderer::NO_FEET ? owner.beltOffset() : feet.z;
}
} // namespace

bool MeshEntry::UpdateTransform()
{
    const SceneObject& object = owner->object();
    const Mat4 place = hasInner ? object.world() * inner : object.world();
    const auto before = instance.rows;
    instance.Place(place, step);
    if (instance.rows == before)
        return false;
    middle = Vec3(place * Vec4(own.middle, 1));
    radius =
        own.radius *
        std::sqrt(std::max({glm::dot(place[0], place[0]), glm::dot(place[1], place[1]), glm::dot(place[2], place[2])}));
    layer = std::uint8_t(object.layerNumber());
    carrierLayer = carrier ? std::uint8_t(carrier->layerNumber()) : layer;
    return true;
}

void MeshScene::Add(MeshRenderer& renderer, GpuModel& gpuModel, SceneObject* carrier)
{
    const Model& model = gpuModel.model();
    const std::string& node = renderer.shownNode();
    for (MeshGroup& group : gpuModel.groups()) {
        const ModelPart& part = *group.part;
        if (!node.empty() && model.nodes[std::size_t(part.node)].name != node)
            continue;
        MeshEntry entry{.owner = &renderer, .carrier = carrier, .own = {part.middle, part.radius}};
        if (part.surface == Surface::Skin) {
            entry.step = 1; // the shader unpacks skins, and the joint matrices place them
        } else {
            entry.step = part.step;
            entry.inner = node.empty() ? model.RestMatrix(part.node) : Mat4(1);
            entry.hasInner = entry.inner != Mat4(1);
        }
        FillInstance(renderer, group.isCut, entry.instance);
        group.moving.push_back(entry);
        ++sceneState().newMeshes;
    }
}

void MeshScene::Remove(MeshRenderer& renderer, GpuModel& gpuModel)
{
    const auto isOwn = [&renderer](const MeshEntry& entry) { return entry.owner == &renderer; };
    for (MeshGroup& group : gpuModel.groups()) {
        for (const MeshEntry& entry : group.still)
            if (isOwn(entry))
                ReportLeaving(group, entry);
        std::erase_if(group.still, isOwn);
        std::erase_if(group.moving, isOwn);
    }
}

void MeshScene::Refresh(MeshRenderer& renderer, GpuModel& gpuModel)
{
    for (MeshGroup& group : gpuModel.groups())
        for (std::vector<MeshEntry>* const things : {&group.still, &group.moving})
            for (MeshEntry& entry : *things)
                if (entry.owner == &renderer) {
                    FillInstance(renderer, group.isCut, entry.instance);
                    sceneState().revision += things == &group.still;
                }
}

void MeshScene::Update()
{
    SceneState& state = sceneState();
    for (const Ref<SceneObject>& object : SceneObject::TakeMoved(Watcher::Render))
        if (const Ref<MeshRenderer> renderer = object->Find<MeshRenderer>(); renderer && renderer->gpuModel())
            for (MeshGroup& group : renderer->gpuModel()->groups())
                MakeOwnerMoving(*renderer, group);
    const bool areAllNew = std::exchange(state.newMeshes, 0) > MANY;
    for (MeshGroup* const group : state.groups)
        UpdateGroup(*group, areAllNew);
}

int MeshScene::revision() { return sceneState().revision; }
std::vector<MeshScene::Change> MeshScene::TakeChanges() { return std::exchange(sceneState().changes, {}); }

void MeshScene::MakeQuietStatic(Vec3 middle, float radius)
{
    for (MeshGroup* const group : sceneState().groups)
        for (std::size_t i = group->moving.size(); i-- > 0;)
            if (const MeshEntry& entry = group->moving[i];
                entry.quietFrames >= QUIET && !isNeverStatic(*group) &&
                glm::distance(entry.middle, middle) + entry.radius <= radius + 0.01f)
                MakeStatic(*group, i);
}

const std::vector<MeshGroup*>& MeshScene::groups() { return sceneState().groups; }

void MeshScene::Register(GpuModel& gpuModel)
{
    std::vector<MeshGroup*>& groups = sceneState().groups;
    for (MeshGroup& group : gpuModel.groups()) {
        const auto after = std::ranges::upper_bound(groups, group.surface, {}, &MeshGroup::surface);
        groups.insert(after, &group);
    }
}

void MeshScene::ShowShadows(GpuModel& gpuModel)
{
    for (const MeshGroup& group : gpuModel.groups())
        for (const MeshEntry& entry : group.still)
            Report(group, entry, false);
}

void MeshScene::Unregister(GpuModel& gpuModel)
{
    std::erase_if(sceneState().groups, [&gpuModel](const MeshGroup* group) {
        return group >= gpuModel.groups().data() && group < gpuModel.groups().data() + gpuModel.groups().size();
    });
    ++sceneState().revision;
}
} // namespace engine
