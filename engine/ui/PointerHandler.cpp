#include "engine/ui/PointerHandler.h"

#include "engine/base/Clock.h"
#include "engine/platform/Pointer.h"
#include "engine/platform/Window.h"
#include "engine/ui/FlatTree.h"

namespace engine {
namespace {
constexpr float DRAG_SHARE = 0.014f; // of the screen's shorter side; smaller movements don't count as a drag

struct Grip {
    Ref<SceneObject> widget;           // what was hit
    Ref<SceneObject> pressed, dragged; // receivers of the events
    Vec2 begin{0};
    bool isIntendedTap = false, isDragging = false;
};

Grip& Held()
{
    static auto& grip = *new Grip;
    return grip;
}

struct LastTap {
    Ref<SceneObject> widget; // that received it; may have been destroyed since
    Vec2 screen{0};
    double time = -1; // unscaled seconds
};

LastTap& Last()
{
    static auto& tap = *new LastTap;
    return tap;
}

float ShorterSide() { return std::min(Window::size().x, Window::size().y); }

// Protects against double taps: a widget that has just replaced the tapped one isn't clicked.
bool isIntendedTap(const Ref<SceneObject>& widget, Vec2 screen)
{
    constexpr double DOUBLE_TAP_SECONDS = 0.5; // seconds
    constexpr float FINGER = 0.06f;            // of the screen's shorter side
    return widget == Last().widget || Clock::unscaled() > Last().time + DOUBLE_TAP_SECONDS ||
           glm::distance(screen, Last().screen) > FINGER * ShorterSide();
}

template <class Handler> std::vector<Ref<Component>> HandlersOn(const SceneObject& object)
{
    std::vector<Ref<Component>> handlers;
    for (const auto& component : object.components())
        if (component->isActive() && dynamic_cast<Handler*>(component.get()))
            handlers.emplace_back(*component);
    return handlers;
}

template <class Handler> Ref<SceneObject> ListenerAbove(Ref<SceneObject> object)
{
    while (object && HandlersOn<Handler>(*object).empty())
        object = object->parent();
    return object;
}

template <class Handler, class Call> void Send(const Ref<SceneObject>& to, Call call)
{
    if (!to)
        return;
    for (const Ref<Component>& component : HandlersOn<Handler>(*to))
        if (component && component->isActive()) // a handler may disable the next one
            Guard(component->type().name, [&] { call(dynamic_cast<Handler&>(*component)); });
}

void Press(Vec2 screen)
{
    Grip& grip = Held() = {.begin = screen};
    const auto hits = FlatTree::Hits(screen);
    if (hits.empty())
        return;
    grip.widget = *hits.front().object;
    if (hits.front().swallowsTouches)
        return;
    grip.pressed = ListenerAbove<PointerHandler>(grip.widget);
    grip.dragged = ListenerAbove<DragHandler>(grip.widget);
    grip.isIntendedTap = isIntendedTap(grip.pressed, screen);
    if (grip.pressed && grip.isIntendedTap)
        Last() = {grip.pressed, screen, Clock::unscaled()};
    SendPointer(grip.pressed, PointerEvent::Down);
}

void Drag(Vec2 screen)
{
    Grip& grip = Held();
    if (!grip.isDragging) {
        if (!grip.dragged || glm::distance(screen, grip.begin) < DRAG_SHARE * ShorterSide())
            return;
        grip.isDragging = true;
        if (!(grip.pressed == grip.dragged))
            SendPointer(std::exchange(grip.pressed, nullptr), PointerEvent::Up);
        Send<DragHandler>(grip.dragged, [&grip](DragHandler& handler) { handler.OnDragBegin(grip.begin); });
    }
    Send<DragHandler>(grip.dragged, [screen](DragHandler& handler) { handler.OnDrag(screen); });
}

void Roll(Vec2 screen, Vec2 notches)
{
    const auto hits = FlatTree::Hits(screen);
    if (!hits.empty() && !hits.front().swallowsTouches)
        Send<DragHandler>(ListenerAbove<DragHandler>(*hits.front().object),
                          [notches](DragHandler& handler) { handler.OnWheel(notches); });
}

// Handles a click with a second finger, without affecting what the first one holds.
void Tap(Vec2 screen)
{
    const auto hits = FlatTree::Hits(screen);
    if (hits.empty() || hits.front().swallowsTouches)
        return;
    const Ref<SceneObject> widget = ListenerAbove<PointerHandler>(*hits.front().object);
    if (!widget || widget == Held().pressed || widget == Held().dragged)
        return;
    for (const PointerEvent event : {PointerEvent::Down, PointerEvent::Up, PointerEvent::Click})
        SendPointer(widget, event);
}

Grip TakeGrip(Vec2 screen)
{
    const Grip grip = std::exchange(Held(), {});
    SendPointer(grip.pressed, PointerEvent::Up);
    if (grip.isDragging)
        Send<DragHandler>(grip.dragged, [screen](DragHandler& handler) { handler.OnDragEnd(screen); });
    return grip;
}

void Release(Vec2 screen)
{
    const Grip grip = TakeGrip(screen);
    if (grip.isDragging || !grip.pressed || !grip.isIntendedTap)
        return;
    const auto hits = FlatTree::Hits(screen);
    if (!hits.empty() && !hits.front().swallowsTouches &&
        ListenerAbove<PointerHandler>(*hits.front().object) == grip.pressed)
        SendPointer(grip.pressed, PointerEvent::Click);
}
} // namespace

void SendPointer(const Ref<SceneObject>& widget, PointerEvent event)
{
    Send<PointerHandler>(widget, [event](PointerHandler& handler) {
        if (event == PointerEvent::Down)
            handler.OnPointerDown();
        else if (event == PointerEvent::Up)
            handler.OnPointerUp();
        else
            handler.OnPointerClick();
    });
}

Ref<SceneObject> Touch::widget() { return Held().widget; }

void Touch::Update()
{
    const Pointer pointer = Pointer::Get();
    if (pointer.isPressed)
        Press(pointer.position);
    if (Held().widget && (pointer.isDown || pointer.isReleased))
        Drag(pointer.position);
    if (pointer.isReleased)
        Release(pointer.position);
    else if (!pointer.isDown)
        TakeGrip(pointer.position); // lost without a release
    if (pointer.tap)
        Tap(*pointer.tap);
    if (pointer.wheel != Vec2(0))
        Roll(pointer.position, pointer.wheel);
}

void Touch::Forget()
{
    Held() = {};
    Last() = {};
}
} // namespace engine
