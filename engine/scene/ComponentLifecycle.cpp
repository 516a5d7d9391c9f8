#include "engine/scene/ComponentLifecycle.h"

#include <algorithm>

#include "engine/scene/Profile.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneRoots.h"

namespace engine {
namespace {
struct Lists {
    std::vector<Component*> steps, frames, lateFrames, appEvents, guis; // appEvents: focus, pause and quit
    std::vector<Ref<Component>> starting;
    std::vector<Component*> dyingComponents;
    std::vector<SceneObject*> dyingObjects;
    bool hasForgotten = false;

    auto Each() { return std::array{&steps, &frames, &lateFrames, &appEvents, &guis}; }
};

Lists& hookLists()
{
    static auto& lists = *new Lists;
    return lists;
}
} // namespace

void ComponentLifecycle::Add(Component& component)
{
    Lists& lists = hookLists();
    const unsigned hooks = component.type().hooks;
    component.m_isStarted = !(hooks & Hook::Start);
    if (hooks & Hook::Step)
        lists.steps.push_back(&component);
    if (hooks & Hook::Frame)
        lists.frames.push_back(&component);
    if (hooks & Hook::LateFrame)
        lists.lateFrames.push_back(&component);
    if (hooks & (Hook::Focus | Hook::Pause | Hook::Quit))
        lists.appEvents.push_back(&component);
    if (hooks & Hook::Gui)
        lists.guis.push_back(&component);
}

void ComponentLifecycle::Renew(Component& component)
{
    component.m_isCreated = component.m_isRunning = false;
    component.m_isStarted = !(component.type().hooks & Hook::Start);
}

// Visits the components that are in the list when it starts. An exception only affects its own component, and the try
// block costs nothing until one is thrown.
template <class Call> void ComponentLifecycle::Visit(List& list, std::string_view hook, Call&& call)
{
    const std::size_t count = list.size();
    for (std::size_t i = 0; i < count; ++i) {
        try {
            for (; i < count; ++i)
                if (Component* const component = list[i]; component && component->m_isRunning) {
                    const Profile::Scope scope(component->type().name, hook);
                    call(*component);
                }
        } catch (...) {
            list[i]->LogHook(hook);
        }
    }
}

void ComponentLifecycle::Step(float seconds)
{
    Visit(hookLists().steps, "OnStep", [seconds](Component& component) { component.OnStep(seconds); });
}

void ComponentLifecycle::Frame(float seconds)
{
    Visit(hookLists().frames, "OnFrame", [seconds](Component& component) { component.OnFrame(seconds); });
}

void ComponentLifecycle::LateFrame(float seconds)
{
    Visit(hookLists().lateFrames, "OnLateFrame", [seconds](Component& component) { component.OnLateFrame(seconds); });
}

void ComponentLifecycle::Focus(bool hasFocus)
{
    Visit(hookLists().appEvents, "OnFocus", [hasFocus](Component& component) { component.OnFocus(hasFocus); });
}

void ComponentLifecycle::Pause(bool isPaused)
{
    Visit(hookLists().appEvents, "OnPause", [isPaused](Component& component) { component.OnPause(isPaused); });
}

void ComponentLifecycle::Quit()
{
    Visit(hookLists().appEvents, "OnQuit", [](Component& component) { component.OnQuit(); });
}

void ComponentLifecycle::Gui()
{
    Visit(hookLists().guis, "OnGui", [](Component& component) { component.OnGui(); });
}

void ComponentLifecycle::QueueStart(Component& component) { hookLists().starting.push_back(component); }

void ComponentLifecycle::Start()
{
    for (const Ref<Component>& waiting : std::exchange(hookLists().starting, {})) {
        if (!waiting || !waiting->m_isActive || waiting->m_isStarted)
            continue; // disabled in the meantime: it is queued again when it becomes active
        waiting->m_isStarted = waiting->m_isRunning = true;
        const Profile::Scope scope(waiting->type().name, "OnStart");
        waiting->RunHook("OnStart", [&] { waiting->OnStart(); });
    }
}

void ComponentLifecycle::QueueDestruction(Component& component) { hookLists().dyingComponents.push_back(&component); }
void ComponentLifecycle::QueueDestruction(SceneObject& object) { hookLists().dyingObjects.push_back(&object); }

void ComponentLifecycle::CallDestroyHook(Component& component)
{
    if (component.m_isCreated && component.type().hooks & Hook::Destroy)
        component.RunHook("OnDestroy", [&] { component.OnDestroy(); });
}

void ComponentLifecycle::CallDestroyHooks(SceneObject& object)
{
    for (std::size_t i = 0; i < object.m_components.size(); ++i) // a hook may add more
        CallDestroyHook(*object.m_components[i]);
    for (std::size_t i = 0; i < object.m_children.size(); ++i)
        CallDestroyHooks(*object.m_children[i]);
}

void ComponentLifecycle::Forget(Component& component)
{
    constexpr unsigned LISTED =
        Hook::Step | Hook::Frame | Hook::LateFrame | Hook::Focus | Hook::Pause | Hook::Quit | Hook::Gui;
    if (!(component.type().hooks & LISTED))
        return;
    component.m_isForgotten = true; // removed in one sweep later
    hookLists().hasForgotten = true;
}

void ComponentLifecycle::Forget(SceneObject& object)
{
    for (const auto& component : object.m_components)
        Forget(*component);
    for (SceneObject* child : object.m_children)
        Forget(*child);
}

void ComponentLifecycle::DestroyDying()
{
    Lists& lists = hookLists();
    while (!lists.dyingObjects.empty() || !lists.dyingComponents.empty()) { // hooks and destructors may add to them
        const std::vector<SceneObject*> objects = std::exchange(lists.dyingObjects, {});
        std::vector<std::unique_ptr<Component>> components;
        for (Component* component : std::exchange(lists.dyingComponents, {})) {
            if (component->object().isDying())
                continue; // destroyed with its object
            auto& own = component->object().m_components;
            const auto place = std::ranges::find(own, component, &std::unique_ptr<Component>::get);
            components.push_back(std::move(*place));
            own.erase(place);
        }
        for (const auto& component : components)
            CallDestroyHook(*component);
        for (SceneObject* object : objects)
            CallDestroyHooks(*object);

        for (const auto& component : components)
            Forget(*component);
        for (SceneObject* object : objects)
            Forget(*object);
        if (std::exchange(lists.hasForgotten, false))
            for (auto* list : lists.Each())
                std::erase_if(*list, [](const Component* component) { return component->m_isForgotten; });
        for (SceneObject* object : objects)
            delete object;
    }
    FreeDestroyed();
}

void ComponentLifecycle::Clear()
{
    Lists& lists = hookLists();
    for (auto* list : lists.Each())
        list->clear();
    lists.starting.clear();
    for (SceneObject* object : std::exchange(lists.dyingObjects, {}))
        delete object;
    lists.dyingComponents.clear();
    while (!SceneRoots::all().empty()) {
        SceneObject* const object = SceneRoots::all().back();
        SceneRoots::all().pop_back();
        delete object;
    }
    for (auto* list : lists.Each()) // added by destructors
        list->clear();
    FreeDestroyed();
}
} // namespace engine
