#pragma once
#include <algorithm>
#include <memory>
#include <vector>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
template <class T> class ObjectPool;

template <class T> struct Recycler {
    void operator()(T* object) const { ObjectPool<T>::S().Recycle(std::unique_ptr<T>(object)); }
};
// Owns a pooled object. Its destructor returns the object to the pool, which ends the object's Refs, callbacks and
// routines.
template <class T> using Pooled = std::unique_ptr<T, Recycler<T>>;

// Keeps objects of one class for reuse. OnCacheReset() must restore their initial state. Main thread only.
template <class T> class ObjectPool : public TSingleton<ObjectPool<T>> {
public:
    Pooled<T> Allocate() // null when the creation limit is reached
    {
        if (!m_CacheStack.empty()) {
            Pooled<T> cached(m_CacheStack.back().release());
            m_CacheStack.pop_back();
            return cached;
        }
        if (m_MaxCreateCount != 0 && m_CreateCount >= m_MaxCreateCount)
            return nullptr;
        ++m_CreateCount;
        return Pooled<T>(new T);
    }

    void Init(int maxCount, int initCount)
    {
        m_MaxCount = maxCount;
        const int wanted = maxCount > 0 ? std::min(initCount, maxCount) : initCount;
        while (currentCount() < wanted)
            m_CacheStack.push_back(std::make_unique<T>());
    }

    int currentCount() const { return int(m_CacheStack.size()); } // objects ready for reuse
    void SetMaxCacheCount(int count)                              // 0: no limit
    {
        m_MaxCount = count;
        if (count > 0 && currentCount() > count)
            m_CacheStack.resize(std::size_t(count));
    }
    void SetMaxCreateCount(int count) { m_MaxCreateCount = count; } // 0: no limit; -1: never create any
private:
    friend Recycler<T>;

    void Recycle(std::unique_ptr<T> object)
    {
        const bool isClean = Guard(ClassName<T>(), [&object] { object->OnCacheReset(); });
        if constexpr (std::derived_from<T, Object>)
            InvalidateRefs(*object);
        if (isClean && (m_MaxCount <= 0 || currentCount() < m_MaxCount))
            m_CacheStack.push_back(std::move(object));
    }

    std::vector<std::unique_ptr<T>> m_CacheStack;
    int m_MaxCount = 0, m_MaxCreateCount = 0, m_CreateCount = 0;
};
} // namespace game
