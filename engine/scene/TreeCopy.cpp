#include "engine/scene/TreeCopy.h"

#include "engine/scene/ComponentLifecycle.h"

namespace engine {
TreeCopy::~TreeCopy()
{
    for (const std::uint32_t slot : m_slots)
        detail::slots[slot].counterpart = nullptr;
}

void TreeCopy::Pair(const Object& from, Object& to)
{
    const std::uint32_t slot = detail::IdOf(&from).slot;
    detail::slots[slot].counterpart = &to;
    m_slots.push_back(slot);
}

void TreeCopy::CopyPose(SceneObject& to, const SceneObject& from)
{
    to.m_position = from.m_position;
    to.m_rotation = from.m_rotation;
    to.m_scale = from.m_scale;
    to.m_isMoved = false;
    to.m_reported = 0; // the lists of moved objects may have dropped a pooled one
    to.MarkMoved();
}

SceneObject& TreeCopy::CopyNode(const SceneObject& from)
{
    auto* const to = new SceneObject;
    to->m_name = from.m_name;
    to->m_tag = from.m_tag;
    to->m_layer = from.m_layer;
    to->m_isActive = from.m_isActive;
    to->m_isInner = from.m_isInner;
    CopyPose(*to, from);
    Pair(from, *to);
    to->m_components.reserve(from.m_components.size());
    for (const auto& component : from.m_components) {
        if (component->isDying())
            continue;
        Component& made = *to->m_components.emplace_back(component->type().make());
        made.m_object = to;
        made.m_class = &component->type();
        made.m_isEnabled = component->isEnabled();
        Pair(*component, made);
        m_components.emplace_back(component.get(), &made);
    }
    to->m_children.reserve(from.m_children.size());
    for (const SceneObject* child : from.m_children)
        CopyNode(*child).Enter(to);
    return *to;
}

static void Redirect(void* to, const void* from, const FieldType& type);

static void Redirect(void* to, const void* from, const FieldList& fields)
{
    if (fields.hasReferences)
        for (const Field& field : fields)
            if (field.type->hasReferences)
                Redirect(field.In(to), field.In(from), *field.type);
}

// Points a copied reference at the copy of its target.
static void Redirect(void* to, const void* from, const FieldType& type)
{
    switch (type.kind) {
    case FieldKind::Reference:
        if (const Object* const target = type.target(from))
            if (Object* const counterpart = detail::slots[detail::IdOf(target).slot].counterpart)
                type.refer(to, counterpart);
        break;
    case FieldKind::List:
    case FieldKind::Optional:
        for (int i = 0; i < type.count(from); ++i)
            Redirect(type.at(to, i), type.at(const_cast<void*>(from), i), *type.element);
        break;
    case FieldKind::Map: {
        const auto redirectOne = [](void* context, std::string_view key, const void* value) {
            const auto& [map, mapType] = *static_cast<std::pair<void*, const FieldType*>*>(context);
            Redirect(mapType->insert(map, key), value, *mapType->element);
        };
        std::pair<void*, const FieldType*> context{to, &type};
        type.visit(from, &context, redirectOne);
        break;
    }
    case FieldKind::Record: Redirect(to, from, type.fields()); break;
    default: break;
    }
}

void TreeCopy::CopyFields()
{
    for (const auto& [from, to] : m_components) {
        const ComponentClass& type = from->type();
        void* const target = type.address(*to);
        const void* const source = type.address(const_cast<Component&>(*from));
        type.fields->Copy(target, source);
        Redirect(target, source, *type.fields);
    }
}

SceneObject& TreeCopy::Copy(const SceneObject& original)
{
    TreeCopy copy;
    SceneObject& made = copy.CopyNode(original);
    copy.CopyFields();
    return made;
}

static void AddToLifecycle(SceneObject& object)
{
    for (const auto& component : object.components())
        ComponentLifecycle::Add(*component);
    for (int i = 0; i < object.childCount(); ++i)
        AddToLifecycle(object.child(i));
}

void TreeCopy::EnterScene(SceneObject& copy, Ref<SceneObject> parent, Keep placement)
{
    if (!parent || !parent->isDetached())
        AddToLifecycle(copy);
    const Vec3 point = copy.m_position;
    const Quat turn = copy.m_rotation;
    copy.Enter(parent.get());
    copy.m_isMoved = false;
    copy.MarkMoved();
    // The original's local pose becomes the copy's pose in the world.
    if (parent && placement == Keep::World) {
        copy.SetPosition(point);
        copy.SetRotation(turn);
    }
    copy.UpdateActive();
}

// Matches nodes and components by order and name. Parts that were added to the instance are destroyed.
bool TreeCopy::Match(SceneObject& to, const SceneObject& from)
{
    Pair(from, to);
    std::size_t next = 0;
    for (std::size_t i = 0; i < to.m_components.size(); ++i) {
        Component& component = *to.m_components[i];
        if (component.isDying())
            continue;
        if (next < from.m_components.size() && &from.m_components[next]->type() == &component.type()) {
            Pair(*from.m_components[next], component);
            m_components.emplace_back(from.m_components[next].get(), &component);
            ++next;
        } else {
            component.Destroy();
        }
    }
    if (next < from.m_components.size())
        return false;
    next = 0;
    const std::vector<SceneObject*> children = to.m_children;
    for (SceneObject* child : children) {
        if (next < from.m_children.size() && from.m_children[next]->m_name == child->m_name) {
            if (!Match(*child, *from.m_children[next]))
                return false;
            ++next;
        } else {
            child->Destroy();
        }
    }
    return next == from.m_children.size();
}

bool TreeCopy::Reset(SceneObject& instance, const SceneObject& original)
{
    TreeCopy copy;
    if (!copy.Match(instance, original))
        return false;
    copy.CopyFields();
    for (const auto& [from, to] : copy.m_components) {
        to->SetEnabled(from->isEnabled());
        ComponentLifecycle::Renew(*to);
    }
    const auto pose = [](const auto& again, SceneObject& to, const SceneObject& from) -> void {
        to.m_name = from.m_name;
        to.m_tag = from.m_tag;
        to.m_layer = from.m_layer;
        CopyPose(to, from);
        for (std::size_t i = 0; i < from.m_children.size(); ++i) {
            to.m_children[i]->SetActive(from.m_children[i]->m_isActive);
            again(again, *to.m_children[i], *from.m_children[i]);
        }
    };
    pose(pose, instance, original);
    return true;
}

Component* TreeCopy::CounterpartOf(const Component& component, const SceneObject& original, SceneObject& copy)
{
    const auto& own = original.components();
    std::size_t living = 0;
    for (const auto& candidate : own) {
        if (candidate.get() == &component)
            return copy.components()[living].get();
        living += !candidate->isDying();
    }
    return nullptr;
}
} // namespace engine
