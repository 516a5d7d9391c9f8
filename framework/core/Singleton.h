#pragma once
#include <atomic>
#include <memory>
#include <mutex>
#include <string_view>
#include <utility>

#include "engine/scene/Scene.h"

namespace game {
// Initialise here and not in the constructor: S() returns the instance only from now on.
struct ISingleton {
    virtual void OnSingletonInit() {}
};

// One instance per class, created on first use and never destroyed, so that it can be used until the very end. S() may
// be called from any thread; which threads may use the instance is up to the class.
template <class T, class Base = engine::Object> class TSingleton : public Base, public ISingleton {
public:
    static T& S()
    {
        if (T* const ready = s_ready.load(std::memory_order_acquire))
            return *ready;
        const std::lock_guard lock(s_lock);
        return s_instance ? *s_instance : Make();
    }

    // Replaces the instance. Code that is running in the old one can still finish this frame.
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
    static inline T* s_instance = nullptr;           // guarded by s_lock; set before OnSingletonInit
    static inline std::atomic<T*> s_ready = nullptr; // set after it
};

// Shared by all component singletons.
struct MonoSingleton {
    static bool isApplicationQuit(); // if so, no new ones are created
    // The object at a path like "[Tools]/Timer"; for an empty path, one named after the class. Missing objects are
    // created and survive scene changes.
    static engine::SceneObject& Host(std::string_view path, std::string_view className);
};

// One component per class. The first S() adopts the one in the scene or creates it at T::PATH; a class without PATH
// gets an object of its own. Main thread only.
template <class T, class Base = engine::Component> class TMonoSingleton : public Base, public ISingleton {
public:
    static bool hasInstance() { return bool(s_instance); }
    static T& S() // throws MissingObject if it would have to be created during quit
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
    if (!s_instance) { // set already if it called S() while it was created
        s_instance = found;
        static_cast<ISingleton&>(*found).OnSingletonInit();
    }
    return *s_instance;
}
} // namespace game
