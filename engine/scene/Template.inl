#pragma once
#include "engine/scene/TreeCopy.h"

namespace engine {
template <class T> T& Instantiate(const Ref<T>& original, Ref<SceneObject> parent, Keep placement)
{
    if constexpr (std::is_same_v<T, SceneObject>) {
        return Instantiate(*original, parent, placement);
    } else {
        SceneObject& copy = TreeCopy::Copy(original->object());
        T& counterpart = static_cast<T&>(*TreeCopy::CounterpartOf(*original, original->object(), copy));
        TreeCopy::EnterScene(copy, parent, placement);
        return counterpart;
    }
}
} // namespace engine
