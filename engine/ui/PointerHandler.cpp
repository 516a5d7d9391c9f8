#include "engine/ui/PointerHandler.h"

#include "engine/base/Clock.h"
#include "engine/platform/Pointer.h"
#include "engine/platform/Window.h"
#include "engine/ui/FlatTree.h"

namespace engine {
namespace {
constexpr float DRAG_SHARE = 0.014f; // of the screen's shorter side; smaller movements don't count as a drag

struct PressState {
    Ref<SceneObject> widget;           // the object that was hit
    Ref<SceneObject> pressed, dragged; // receivers of the events
    Vec2 begin{0};
    bool isIntendedTap = false, isDragging = false;
};

PressState& CurrentPress()
{
    static auto& press = *new PressState;
    return press;
}

struct TapState {
    Ref<SceneObject> widget; // that received it; may have been destroyed since
    Vec2 screen{0};
    double time = -1; // unscaled seconds
};

TapState& PreviousTap()
{
    static auto& tap = *new TapState;
    return tap;
}

float ShorterSide() { return std::min(Window::size().x, Window::size().y); }

// Protects against double taps: a widget that has just replaced the tapped one isn't clicked.
bool isIntendedTap(const Ref<SceneObject>& widget, Vec2 screen)
{
    constexpr double DOUBLE_TAP_SECONDS = 0.5; // seconds
    constexpr float FINGER = 0.06f;            // of the screen's shorter side
    return widget == PreviousTap().widget || Clock::unscaled() > PreviousTap().time + DOUBLE_TAP_SECONDS ||
           glm::distance(screen, PreviousTap().screen) > FINGER * ShorterSide();
}

template <class Handler> std::vector<Ref<Component>> HandlersOn(const SceneObject& object)
{
    std::vector<Ref<Component>> handlers;
    for (const auto& component : object.components())
        if (component->isActive() && dynamic_cast<Handler*>(component.get()))
            handlers.emplace_back(*component);
    return handlers;
}

template <class Handler> Ref<SceneObject> HandlerAbove(Ref<SceneObject> object)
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
    PressState& press = CurrentPress() = {.begin = screen};
    const auto hits = FlatTree::Hits(screen);
    if (hits.empty())
        return;
    press.widget = *hits.front().object;
    if (hits.front().swallowsTouches)
        return;
    press.pressed = HandlerAbove<PointerHandler>(press.widget);
    press.dragged = HandlerAbove<DragHandler>(press.widget);
    press.isIntendedTap = isIntendedTap(press.pressed, screen);
    if (press.pressed && press.isIntendedTap)
        PreviousTap() = {press.pressed, screen, Clock::unscaled()};
    SendPointer(press.pressed, PointerEvent::Down);
}

void Drag(Vec2 screen)
{
    PressState& press = CurrentPress();
    if (!press.isDragging) {
        if (!press.dragged || glm::distance(screen, press.begin) < DRAG_SHARE * ShorterSide())
            return;
        press.isDragging = true;
        if (!(press.pressed == press.dragged))
            SendPointer(std::exchange(press.pressed, nullptr), PointerEvent::Up);
        Send<DragHandler>(press.dragged, [&press](DragHandler& handler) { handler.OnDragBegin(press.begin); });
    }
    Send<DragHandler>(press.dragged, [screen](DragHandler& handler) { handler.OnDrag(screen); });
}

void Scroll(Vec2 screen, Vec2 notches)
{
    const auto hits = FlatTree::Hits(screen);
    if (!hits.empty() && !hits.front().swallowsTouches)
        Send<DragHandler>(HandlerAbove<DragHandler>(*hits.front().object),
                          [notches](DragHandler& handler) { handler.OnWheel(notches); });
}

// Handles a click with a second finger, without affecting what the first one holds.
void Tap(Vec2 screen)
{
    const auto hits = FlatTree::Hits(screen);
    if (hits.empty() || hits.front().swallowsTouches)
        return;
    const Ref<SceneObject> widget = HandlerAbove<PointerHandler>(*hits.front().object);
    if (!widget || widget == CurrentPress().pressed || widget == CurrentPress().dragged)
        return;
    for (const PointerEvent event : {PointerEvent::Down, PointerEvent::Up, PointerEvent::Click})
        SendPointer(widget, event);
}

PressState EndPress(Vec2 screen)
{
    const PressState press = std::exchange(CurrentPress(), {});
    SendPointer(press.pressed, PointerEvent::Up);
    if (press.isDragging)
        Send<DragHandler>(press.dragged, [screen](DragHandler& handler) { handler.OnDragEnd(screen); });
    return press;
}

void Release(Vec2 screen)
{
    const PressState press = EndPress(screen);
    if (press.isDragging || !press.pressed || !press.isIntendedTap)
        return;
    const auto hits = FlatTree::Hits(screen);
    if (!hits.empty() && !hits.front().swallowsTouches &&
        HandlerAbove<PointerHandler>(*hits.front().object) == press.pressed)
        SendPointer(press.pressed, PointerEvent::Click);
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

Ref<SceneObject> Touch::widget() { return CurrentPress().widget; }

void Touch::Update()
{
    const Pointer pointer = Pointer::Get();
    if (pointer.isPressed)
        Press(pointer.position);
    if (CurrentPress().widget && (pointer.isDown || pointer.isReleased))
        Drag(pointer.position);
    if (pointer.isReleased)
        Release(pointer.position);
    else if (!pointer.isDown)
        EndPress(pointer.position); // lost without a release
    if (pointer.tap)
        Tap(*pointer.tap);
    if (pointer.wheel != Vec2(0))
        Scroll(pointer.position, pointer.wheel);
}

void Touch::Forget()
{
    CurrentPress() = {};
    PreviousTap() = {};
}
} // namespace engine
