#include "engine/physics/Space.h"

#include <algorithm>
#include <array>

#include "engine/physics/Dynamics.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {
constexpr float MIN_SCALE = 1e-5f; // colliders below this scale touch nothing
constexpr float MARGIN = 0.3f;     // metres that a collider can move before its tree is updated

std::uint32_t s_nextNumber = 0;
int s_groundVersion = 0;
std::vector<ColliderState*> s_changed;

std::array<std::uint32_t, 32>& CollisionMatrix()
{
    static std::array<std::uint32_t, 32> matrix = [] {
        std::array<std::uint32_t, 32> all;
        all.fill(~0u);
        return all;
    }();
    return matrix;
}

void MarkChanged(ColliderState& state)
{
    if (!std::exchange(state.isChanged, true))
        s_changed.push_back(&state);
}

bool isNear(Vec3 a, Vec3 b)
{
    const Vec3 difference = glm::abs(a - b), most = glm::abs(a) * 1e-5f;
    return difference.x <= most.x && difference.y <= most.y && difference.z <= most.z;
}

// Called for everything that moves, so it compares classes instead of using dynamic_cast.
Body* BodyOf(const Collider& collider)
{
    const ComponentClass* const bodies = &Classes<Component>::Of<Body>();
    for (const SceneObject* object = &collider.object(); object; object = object->parent().get())
        for (const auto& component : object->components())
            if (&component->type() == bodies && component->isActive()) {
                Body& body = static_cast<Body&>(*component);
                return body.currentMotion() == Motion::Static ? nullptr : &body;
            }
    return nullptr;
}
} // namespace

btDbvt* Space::trees()
{
    static auto& trees = *new std::array<btDbvt, 4>;
    return trees.data();
}

int Space::groundVersion() { return s_groundVersion; }
std::uint32_t Space::collidingLayers(int layer) { return CollisionMatrix()[std::size_t(layer)]; }

void Space::SetCollision(int layer, int other, bool collide)
{
    const auto set = [collide](std::uint32_t& row, int bit) { row = collide ? row | 1u << bit : row & ~(1u << bit); };
    set(CollisionMatrix()[std::size_t(layer)], other);
    set(CollisionMatrix()[std::size_t(other)], layer);
    for (ColliderState* state : all(All))
        Renew(*state->collider);
}

void Space::Enter(Collider& collider)
{
    ColliderState& state = *collider.m_state;
    state.number = ++s_nextNumber;
    state.isPresent = true;
    UpdateBody(state);
    collider.object().Watch(Watcher::Physics);
    Renew(collider);
}

void Space::Leave(Collider& collider)
{
    ColliderState& state = *collider.m_state;
    state.isPresent = false;
    if (std::exchange(state.isChanged, false))
        std::erase(s_changed, &state);
    Remove(state);
    SetBody(state, nullptr);
}

void Space::Renew(Collider& collider)
{
    ColliderState& state = *collider.m_state;
    if (!state.isPresent)
        return;
    state.isShapeOutdated = true;
    MarkChanged(state);
}

void Space::RenewBelow(SceneObject& object)
{
    for (const Ref<Collider>& collider : object.FindAllBelow<Collider>())
        if (collider->m_state->isPresent)
            UpdateBody(*collider->m_state);
}

void Space::UpdateBody(ColliderState& state) { SetBody(state, BodyOf(*state.collider)); }

void Space::SetBody(ColliderState& state, Body* body)
{
    if (state.body == body)
        return;
    if (state.body)
        std::erase(state.body->m_parts, &state);
    state.body = body;
    if (body)
        body->m_parts.push_back(&state);
    Renew(*state.collider);
}

// Removes it from its tree. Bodies that stand on it will look for new ground.
void Space::Remove(ColliderState& state)
{
    if (state.leaf) {
        state.tree->remove(state.leaf);
        if (state.tree == &trees()[0])
            ++s_groundVersion;
    }
    state.leaf = nullptr;
    Dynamics::UpdateObstacle(state, false);
}

void Space::UpdateTree(ColliderState& state)
{
    if (!state.shape)
        return Remove(state);
    state.shape->getAabb(state.pose(), state.low, state.high);
    btDbvtVolume box = btDbvtVolume::FromMM(state.low, state.high);
    btDbvt* const tree = &trees()[(state.isTrigger ? 1 : 0) + (state.body ? 2 : 0)];
    if (state.leaf && state.tree == tree) {
        tree->update(state.leaf, box, state.body ? MARGIN : 0);
        s_groundVersion += tree == &trees()[0];
    } else {
        Remove(state);
        state.leaf = tree->insert(box, &state);
        state.tree = tree;
    }
    Dynamics::UpdateObstacle(state, true);
}

// Scale and rotation are taken from the matrix that the object already has.
void Space::Update(ColliderState& state)
{
    const Collider& collider = *state.collider;
    const SceneObject& object = collider.object();
    const Mat4& world = object.world();
    const bool isSame = world == state.world && object.layerNumber() == state.layer;
    if (isSame && !state.isShapeOutdated)
        return;
    if (object.layerNumber() != state.layer)
        Dynamics::UpdateObstacle(state, false); // it is added again with the new layer
    state.world = world;
    state.layer = object.layerNumber();
    state.isTrigger = collider.trigger;

    const Vec3 scale(glm::length(Vec3(world[0])), glm::length(Vec3(world[1])), glm::length(Vec3(world[2])));
    const bool isSolid = std::min({scale.x, scale.y, scale.z}) > MIN_SCALE;
    if (std::exchange(state.isShapeOutdated, false) || !isNear(scale, state.scale)) {
        Dynamics::UpdateObstacle(state, false);
        state.shape.reset(isSolid ? collider.MakeShape(scale) : nullptr);
        state.collisionObject.setCollisionShape(state.shape.get());
        state.scale = scale;
    }
    if (state.shape) {
        const Vec3 x = Vec3(world[0]) / scale.x, y = Vec3(world[1]) / scale.y, z = Vec3(world[2]) / scale.z;
        state.collisionObject.setWorldTransform(btTransform(btMatrix3x3(x.x, y.x, z.x, x.y, y.y, z.y, x.z, y.z, z.z),
                                                            ToBullet(object.ToWorld(collider.center))));
    }
    UpdateTree(state);
    MarkChanged(state);
}

void Space::SyncMovedColliders()
{
    for (const Ref<SceneObject>& object : SceneObject::TakeMoved(Watcher::Physics))
        for (const auto& component : object->components())
            if (const auto* const collider = dynamic_cast<const Collider*>(component.get()))
                if (ColliderState& state = *collider->m_state; state.isPresent) {
                    UpdateBody(state); // its parents may have changed
                    Update(state);
                }
    for (std::size_t i = 0; i < s_changed.size(); ++i)
        if (s_changed[i]->isShapeOutdated)
            Update(*s_changed[i]);
}

const std::vector<ColliderState*>& Space::changed() { return s_changed; }

void Space::ForgetChanged()
{
    for (ColliderState* state : s_changed)
        state->isChanged = false;
    s_changed.clear();
}

std::vector<ColliderState*> Space::all(unsigned kinds)
{
    std::vector<ColliderState*> found;
    const auto add = [&found](ColliderState& state) { found.push_back(&state); };
    Visitor<decltype(add)> visitor(add);
    for (int i = 0; i < 4; ++i)
        if (kinds >> i & 1 && !trees()[i].empty())
            btDbvt::enumLeaves(trees()[i].m_root, visitor);
    std::ranges::sort(found, {}, &ColliderState::number);
    return found;
}
} // namespace engine
