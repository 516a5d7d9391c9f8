#include "engine/physics/Space.h"

#include <algorithm>
#include <array>

#include "engine/physics/Dynamics.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {
constexpr float SMALLEST = 1e-5f; // colliders below this scale touch nothing
constexpr float ROOM = 0.3f;      // metres that a collider can move before its tree is updated

std::uint32_t s_nextNumber = 0;
int s_ground = 0;
std::vector<ColliderState*> s_changed;

std::array<std::uint32_t, 32>& Matrix()
{
    static std::array<std::uint32_t, 32> matrix = [] {
        std::array<std::uint32_t, 32> all;
        all.fill(~0u);
        return all;
    }();
    return matrix;
}

void MarkChanged(ColliderState& presence)
{
    if (!std::exchange(presence.isChanged, true))
        s_changed.push_back(&presence);
}

bool isNear(Vec3 one, Vec3 other)
{
    const Vec3 gap = glm::abs(one - other), most = glm::abs(one) * 1e-5f;
    return gap.x <= most.x && gap.y <= most.y && gap.z <= most.z;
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

int Space::ground() { return s_ground; }
std::uint32_t Space::collidingLayers(int layer) { return Matrix()[std::size_t(layer)]; }

void Space::SetCollision(int layer, int other, bool collide)
{
    const auto set = [collide](std::uint32_t& row, int bit) { row = collide ? row | 1u << bit : row & ~(1u << bit); };
    set(Matrix()[std::size_t(layer)], other);
    set(Matrix()[std::size_t(other)], layer);
    for (ColliderState* presence : all(All))
        Renew(*presence->collider);
}

void Space::Enter(Collider& collider)
{
    ColliderState& presence = *collider.m_state;
    presence.number = ++s_nextNumber;
    presence.isPresent = true;
    FollowBody(presence);
    collider.object().Watch(Watcher::Physics);
    Renew(collider);
}

void Space::Leave(Collider& collider)
{
    ColliderState& presence = *collider.m_state;
    presence.isPresent = false;
    if (std::exchange(presence.isChanged, false))
        std::erase(s_changed, &presence);
    Remove(presence);
    SetBody(presence, nullptr);
}

void Space::Renew(Collider& collider)
{
    ColliderState& presence = *collider.m_state;
    if (!presence.isPresent)
        return;
    presence.isRenewed = true;
    MarkChanged(presence);
}

void Space::RenewBelow(SceneObject& object)
{
    for (const Ref<Collider>& collider : object.FindAllBelow<Collider>())
        if (collider->m_state->isPresent)
            FollowBody(*collider->m_state);
}

void Space::FollowBody(ColliderState& presence) { SetBody(presence, BodyOf(*presence.collider)); }

void Space::SetBody(ColliderState& presence, Body* body)
{
    if (presence.body == body)
        return;
    if (presence.body)
        std::erase(presence.body->m_parts, &presence);
    presence.body = body;
    if (body)
        body->m_parts.push_back(&presence);
    Renew(*presence.collider);
}

// Removes it from its tree. Bodies that stand on it will look for new ground.
void Space::Remove(ColliderState& presence)
{
    if (presence.leaf) {
        presence.tree->remove(presence.leaf);
        if (presence.tree == &trees()[0])
            ++s_ground;
    }
    presence.leaf = nullptr;
    Dynamics::Follow(presence, false);
}

void Space::Place(ColliderState& presence)
{
    if (!presence.shape)
        return Remove(presence);
    presence.shape->getAabb(presence.pose(), presence.low, presence.high);
    btDbvtVolume box = btDbvtVolume::FromMM(presence.low, presence.high);
    btDbvt* const tree = &trees()[(presence.isTrigger ? 1 : 0) + (presence.body ? 2 : 0)];
    if (presence.leaf && presence.tree == tree) {
        tree->update(presence.leaf, box, presence.body ? ROOM : 0);
        s_ground += tree == &trees()[0];
    } else {
        Remove(presence);
        presence.leaf = tree->insert(box, &presence);
        presence.tree = tree;
    }
    Dynamics::Follow(presence, true);
}

// Scale and rotation are taken from the matrix that the object already has.
void Space::Follow(ColliderState& presence)
{
    const Collider& collider = *presence.collider;
    const SceneObject& object = collider.object();
    const Mat4& world = object.world();
    const bool isSame = world == presence.world && object.layerNumber() == presence.layer;
    if (isSame && !presence.isRenewed)
        return;
    if (object.layerNumber() != presence.layer)
        Dynamics::Follow(presence, false); // it is added again with the new layer
    presence.world = world;
    presence.layer = object.layerNumber();
    presence.isTrigger = collider.trigger;

    const Vec3 scale(glm::length(Vec3(world[0])), glm::length(Vec3(world[1])), glm::length(Vec3(world[2])));
    const bool isSolid = std::min({scale.x, scale.y, scale.z}) > SMALLEST;
    if (std::exchange(presence.isRenewed, false) || !isNear(scale, presence.scale)) {
        Dynamics::Follow(presence, false);
        presence.shape.reset(isSolid ? collider.MakeShape(scale) : nullptr);
        presence.place.setCollisionShape(presence.shape.get());
        presence.scale = scale;
    }
    if (presence.shape) {
        const Vec3 x = Vec3(world[0]) / scale.x, y = Vec3(world[1]) / scale.y, z = Vec3(world[2]) / scale.z;
        presence.place.setWorldTransform(btTransform(btMatrix3x3(x.x, y.x, z.x, x.y, y.y, z.y, x.z, y.z, z.z),
                                                     ToBullet(object.ToWorld(collider.center))));
    }
    Place(presence);
    MarkChanged(presence);
}

void Space::SyncMovedColliders()
{
    for (const Ref<SceneObject>& object : SceneObject::TakeMoved(Watcher::Physics))
        for (const auto& component : object->components())
            if (const auto* const collider = dynamic_cast<const Collider*>(component.get()))
                if (ColliderState& presence = *collider->m_state; presence.isPresent) {
                    FollowBody(presence); // its parents may have changed
                    Follow(presence);
                }
    for (std::size_t i = 0; i < s_changed.size(); ++i)
        if (s_changed[i]->isRenewed)
            Follow(*s_changed[i]);
}

const std::vector<ColliderState*>& Space::changed() { return s_changed; }

void Space::ForgetChanged()
{
    for (ColliderState* presence : s_changed)
        presence->isChanged = false;
    s_changed.clear();
}

std::vector<ColliderState*> Space::all(unsigned kinds)
{
    std::vector<ColliderState*> found;
    const auto add = [&found](ColliderState& presence) { found.push_back(&presence); };
    Visitor<decltype(add)> visitor(add);
    for (int i = 0; i < 4; ++i)
        if (kinds >> i & 1 && !trees()[i].empty())
            btDbvt::enumLeaves(trees()[i].m_root, visitor);
    std::ranges::sort(found, {}, &ColliderState::number);
    return found;
}
} // namespace engine
