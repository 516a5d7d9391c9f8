#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "framework/core/ObjectPool.h"

// Additions to ObjectPool.
namespace game {
// Reuses lists, so that many short-lived ones don't allocate memory. Recycle each list only once.
template <class T> struct ListPool {
    static std::vector<T> Allocate()
    {
        if (cache().empty())
            return {};
        std::vector<T> list = std::move(cache().back());
        cache().pop_back();
        return list;
    }
    static void Recycle(std::vector<T> list)
    {
        list.clear();
        cache().push_back(std::move(list));
    }
private:
    static std::vector<std::vector<T>>& cache()
    {
        static auto& lists = *new std::vector<std::vector<T>>;
        return lists;
    }
};

// Reference counter. OnZeroRef is called when the last reference is gone.
class RefCounter {
public:
    virtual ~RefCounter() = default;
    int refCount() const { return m_RefCount; }
    void AddRef() { ++m_RefCount; }
    void SubRef()
    {
        if (--m_RefCount == 0)
            OnZeroRef();
    }
protected:
    virtual void OnZeroRef() {}
private:
    int m_RefCount = 0;
};

// Reports how many objects wait in each pool, to find wasted memory.
class ObjectPoolObserver {
public:
    template <class T> void AddObserverObject()
    {
        m_pools.emplace_back(ClassName<T>(), [] { return ObjectPool<T>::S().currentCount(); });
    }
    std::string State() const // "AudioUnit: 3", a line each
    {
        std::string text;
        for (const auto& [name, count] : m_pools)
            text += name + ": " + std::to_string(count()) + "\n";
        return text;
    }
private:
    std::vector<std::pair<std::string, std::function<int()>>> m_pools;
};
} // namespace game
