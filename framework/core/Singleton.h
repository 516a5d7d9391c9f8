#pragma once
#include <atomic>
#include <memory>
#include <mutex>
#include <string_view>
#include <utility>

#include "engine/scene/Scene.h"

namespace game {
// Set-up stands here, never in a constructor: S() knows the instance by now.
struct ISingleton {
    virtual void OnSingletonInit() {}
};

// One object a class, made at the first use and never destroyed, so that it outlives whoever needs it at the end.
// S() may be called from any thread; the instance's own functions say for themselves what they allow.
template <class T, class Base = engine::Object> class TSingleton : public Base, public ISingleton {
public:
    static T& S()
    {
        if (T* const ready = s_ready.load(std::memory_order_acquire))
            return *ready;
        const std::lock_guard lock(s_lock);
        return s_instance ? *s_instance : Make();
    }

    // Begins anew. Whoever runs in the old instance may still finish this frame.
    static T& ResetInstance()
    {
        const std::lock_guard lock(s_lock);
        s_ready = nullptr;
        if (T* const old = std::exchange(s_instance, nullptr))
            engine::DestroyLater(std::unique_ptr<engine::Object>(old));
        return Make();
    }
private:
    static T& Make()
    {
        T& made = *(s_instance = new T);
        static_cast<ISingleton&>(made).OnSingletonInit();
        s_ready.store(s_instance, std::memory_order_release);
        return made;
    }

    static inline std::recursive_mutex s_lock;
    static inline T* s_instance = nullptr;           // under the lock, from before its OnSingletonInit
    static inline std::atomic<T*> s_ready = nullptr; // after it
};

// What all component singletons share.
struct MonoSingleton {
    static bool isApplicationQuit(); // from now on no new one is made
    // The object at a path like "[Tools]/Timer", or for an empty path one named after the class. What is missing of it
    // is made and outlives the scenes.
    static engine::SceneObject& Host(std::string_view path, std::string_view className);
};

// One component a class. The first S() adopts the one that stands in the scene, or makes it under T::PATH; a class
// without PATH gets an object of its own. Main thread only.
template <class T, class Base = engine::Component> class TMonoSingleton : public Base, public ISingleton {
public:
    static bool isThere() { return bool(s_instance); }
    static T& S() // throws MissingObject when it would have to be made during quit
    {
        T* const known = s_instance.get();
        return known ? *known : Make();
    }
private:
    static T& Make();

    static inline engine::Ref<T> s_instance;
};

template <class T, class Base> T& TMonoSingleton<T, Base>::Make()
{
    if (MonoSingleton::isApplicationQuit())
        throw engine::MissingObject(engine::ClassName<T>());
    engine::Ref<T> found = engine::Scene::FindFirst<T>();
    if (!found) {
        std::string_view path;
        if constexpr (requires { T::PATH; })
            path = T::PATH;
        found = MonoSingleton::Host(path, engine::ClassName<T>()).template Add<T>();
    }
    if (!s_instance) { // or else it asked for itself while it was created
        s_instance = found;
        static_cast<ISingleton&>(*found).OnSingletonInit();
    }
    return *s_instance;
}
} // namespace game
