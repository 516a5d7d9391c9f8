#pragma once
#include <vector>

#include "framework/Engine.h"

namespace game {
// A crop that grows in two parts: first its stems, and while they still stretch the ripe plant that takes their place.
class GraduallyGrowCtrller : public Component {
    COMPONENT(GraduallyGrowCtrller, Component, trsRoots, trsFruits)
public:
    void DoGrow(bool withAnim);
private:
    static void Grow(const std::vector<Ref<SceneObject>>& parts, float delay);

    std::vector<Ref<SceneObject>> trsRoots, trsFruits;
};
} // namespace game
