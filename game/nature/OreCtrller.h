#pragma once
#include "game/nature/TreeCtrller.h"

namespace game {
// A rock that yields raw material. Unlike trees, it crumbles instead of falling, and leaves rubble until it has
// regrown.
class OreCtrller : public TreeCtrller {
    COMPONENT(OreCtrller, TreeCtrller)
protected:
    void OnStart() override;
    void Shake() override;
    void ShowFelled() override;
    void OnGrown() override;
private:
    void ShowRubble(bool isShown);
};
} // namespace game
