#pragma once
#include <algorithm>
#include <string_view>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Object.h"

namespace engine {
// Active components of a class with its own stage in the frame. They are added in OnEnable and removed in OnDisable.
template <class T> class ActiveList {
public:
    void Add(T& component) { m_all.push_back(component); }
    void Remove(T& component) { std::ranges::replace(m_all, Ref<T>(component), Ref<T>()); }

    // Visits the components that are in the list when it starts. Exceptions are logged for each one.
    template <class Call> void Each(std::string_view what, Call&& call)
    {
        const std::size_t count = m_all.size();
        for (std::size_t i = 0; i < count; ++i)
            if (T* const component = m_all[i].get())
                Guard(what, [&] { call(*component); });
        std::erase_if(m_all, [](const Ref<T>& component) { return !component; });
    }
private:
    std::vector<Ref<T>> m_all;
};
} // namespace engine
