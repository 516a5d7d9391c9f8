#pragma once
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>

#include "engine/base/Classes.h"
#include "engine/scene/Component.h"

namespace engine {
// The hooks that a class overrides, so that ComponentLifecycle only visits components that need them.
struct Hook {
    enum : unsigned {
        Create = 1,
        Enable = 2,
        Disable = 4,
        Start = 8,
        Step = 16,
        Frame = 32,
        LateFrame = 64,
        Destroy = 128,
        TriggerEnter = 256,
        TriggerStay = 512,
        TriggerExit = 1024,
        Focus = 2048,
        Pause = 4096,
        Quit = 8192,
        Gui = 16384
    };
    static constexpr unsigned TRIGGERS = TriggerEnter | TriggerStay | TriggerExit;
};

// Describes a component class to the scene, and calls hooks for other parts of the engine.
struct ComponentClass {
    std::string name;
    const std::type_info* type = nullptr;
    const FieldList* fields = nullptr;
    unsigned hooks = 0;
    std::function<std::unique_ptr<Component>()> make;
    void* (*address)(Component&) = nullptr; // base address of the field offsets

    static void SendTrigger(Component& component, unsigned hook, Collider& other);
};

// Detects overridden hooks: &T::OnStart only points to a member of Component if no derived class overrides it.
template <class T> struct HookProbe : T {
    static_assert(!std::is_final_v<T>, "components aren't final");
    using T::OnCreate, T::OnEnable, T::OnDisable, T::OnStart, T::OnStep, T::OnFrame, T::OnLateFrame, T::OnDestroy;
    using T::OnTriggerEnter, T::OnTriggerStay, T::OnTriggerExit, T::OnFocus, T::OnPause, T::OnQuit, T::OnGui;

    template <class Member> static constexpr bool isOwn(Member)
    {
        return !std::is_same_v<Member, void (Component::*)()> && !std::is_same_v<Member, void (Component::*)(float)> &&
               !std::is_same_v<Member, void (Component::*)(bool)> &&
               !std::is_same_v<Member, void (Component::*)(Collider&)>;
    }
    template <class Probe = HookProbe> static constexpr unsigned Mask() // clang 14 needs the class as a parameter
    {
        return isOwn(&Probe::OnCreate) * Hook::Create | isOwn(&Probe::OnEnable) * Hook::Enable |
               isOwn(&Probe::OnDisable) * Hook::Disable | isOwn(&Probe::OnStart) * Hook::Start |
               isOwn(&Probe::OnStep) * Hook::Step | isOwn(&Probe::OnFrame) * Hook::Frame |
               isOwn(&Probe::OnLateFrame) * Hook::LateFrame | isOwn(&Probe::OnDestroy) * Hook::Destroy |
               isOwn(&Probe::OnTriggerEnter) * Hook::TriggerEnter | isOwn(&Probe::OnTriggerStay) * Hook::TriggerStay |
               isOwn(&Probe::OnTriggerExit) * Hook::TriggerExit | isOwn(&Probe::OnFocus) * Hook::Focus |
               isOwn(&Probe::OnPause) * Hook::Pause | isOwn(&Probe::OnQuit) * Hook::Quit |
               isOwn(&Probe::OnGui) * Hook::Gui;
    }
};

namespace detail {
template <class T> inline const ComponentClass* componentClass = nullptr;
[[noreturn]] void ThrowUnregistered(std::string_view className);
} // namespace detail

// Registers component classes. Only these can be created from templates and by SceneObject::Add.
template <> struct Classes<Component> {
    template <class... T> static void Add() { (AddAs<T>(ClassName<T>()), ...); }

    template <class T, class... A> static void AddAs(std::string_view name, A... arguments)
    {
        ComponentClass made;
        made.name = name;
        made.type = &typeid(T);
        made.fields = &FieldsOf<T>();
        made.hooks = HookProbe<T>::Mask();
        made.make = [arguments...]() -> std::unique_ptr<Component> { return std::make_unique<T>(arguments...); };
        made.address = [](Component& component) -> void* { return static_cast<T*>(&component); };
        const ComponentClass& kept = Keep(std::move(made));
        if (!detail::componentClass<T> || name == ClassName<T>())
            detail::componentClass<T> = &kept;
    }

    template <class T> static const ComponentClass& Of()
    {
        if (!detail::componentClass<T>)
            detail::ThrowUnregistered(ClassName<T>());
        return *detail::componentClass<T>;
    }
    static const ComponentClass* Find(std::string_view name); // text up to the last "." is ignored
private:
    static const ComponentClass& Keep(ComponentClass made);
};
} // namespace engine
