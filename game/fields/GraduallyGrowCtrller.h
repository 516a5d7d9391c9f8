#pragma once
#include <vector>

#include "framework/Engine.h"

namespace game {
// A crop that grows in two parts: first its stems and then, while they are still growing, the ripe plant that replaces
// them.
class GraduallyGrowCtrller : public Component {
    COMPONENT(GraduallyGrowCtrller, Component, trsRoots, trsFruits)
public:
    void DoGrow(bool withAnim);
private:
    static void Grow(const std::vector<Ref<SceneObject>>& parts, float delay);

    std::vector<Ref<SceneObject>> trsRoots, trsFruits;
};
} // namespace game
