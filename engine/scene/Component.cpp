#include "engine/scene/Component.h"

#include "engine/base/Format.h"
#include "engine/scene/ComponentLifecycle.h"
#include "engine/scene/SceneObject.h"

namespace engine {
Component::~Component() = default;

Vec3 Component::position() const { return m_object->position(); }

void Component::LogHook(std::string_view hook) const
{
    LogCaught(Format("{0}.{1} of \"{2}\"", m_class->name, hook, m_object->name()));
}

// Calls hooks according to the state of the component and its object. Hooks may change both, so each step checks again.
void Component::UpdateActive()
{
    const auto shouldBeActive = [this] { return m_isEnabled && !m_isDying && m_object->isActiveInScene(); };
    if (!m_isCreated && !m_isDying && m_object->isActiveInScene()) {
        m_isCreated = true;
        if (m_class->hooks & Hook::Create)
            RunHook("OnCreate", [this] { OnCreate(); });
    }
    if (shouldBeActive() == m_isActive)
        return;
    m_isActive = !m_isActive;
    m_isRunning = m_isActive && m_isStarted;
    if (m_isActive) {
        if (m_class->hooks & Hook::Enable)
            RunHook("OnEnable", [this] { OnEnable(); });
        if (m_isActive && !m_isStarted)
            ComponentLifecycle::QueueStart(*this);
    } else if (m_class->hooks & Hook::Disable) {
        RunHook("OnDisable", [this] { OnDisable(); });
    }
}

void Component::SetEnabled(bool enabled)
{
    if (m_isEnabled == enabled)
        return;
    m_isEnabled = enabled;
    if (m_object)
        UpdateActive();
}

void Component::Destroy()
{
    if (m_isDying)
        return;
    m_isDying = true;
    UpdateActive();
    StopRoutines(this);
    if (!m_object->isDying()) // otherwise it is destroyed with its object
        ComponentLifecycle::QueueDestruction(*this);
}

void ComponentClass::SendTrigger(Component& component, unsigned hook, Collider& other)
{
    if (!(component.type().hooks & hook) || !component.m_isActive)
        return;
    switch (hook) {
    case Hook::TriggerEnter: component.RunHook("OnTriggerEnter", [&] { component.OnTriggerEnter(other); }); break;
    case Hook::TriggerStay: component.RunHook("OnTriggerStay", [&] { component.OnTriggerStay(other); }); break;
    default: component.RunHook("OnTriggerExit", [&] { component.OnTriggerExit(other); });
    }
}

void detail::ThrowUnregistered(std::string_view className)
{
    throw std::logic_error("no component class is called " + std::string(className) +
                           ": add it to its folder's Register…Types()");
}

static std::map<std::string, std::unique_ptr<const ComponentClass>, std::less<>>& AllClasses()
{
    static std::map<std::string, std::unique_ptr<const ComponentClass>, std::less<>> all;
    return all;
}

const ComponentClass* Classes<Component>::Find(std::string_view name)
{
    const auto found = AllClasses().find(name.substr(name.rfind('.') + 1));
    return found == AllClasses().end() ? nullptr : found->second.get();
}

// A repeated registration is ignored, since objects of the first one may exist.
const ComponentClass& Classes<Component>::Keep(ComponentClass made)
{
    auto& kept = AllClasses()[made.name];
    if (!kept)
        kept = std::make_unique<const ComponentClass>(std::move(made));
    return *kept;
}
} // namespace engine
