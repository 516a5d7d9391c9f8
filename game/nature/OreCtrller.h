#pragma once
#include "game/nature/TreeCtrller.h"

namespace game {
// A rock among the sources. It rocks on its foot at each blow and doesn't fall: it crumbles, and rubble lies in its place
// until it has grown again.
class OreCtrller : public TreeCtrller {
    COMPONENT(OreCtrller, TreeCtrller)
protected:
    void OnStart() override;
    void Shake() override;
    void GoDown() override;
    void OnGrown() override;
private:
    void ShowRubble(bool isShown);
};
} // namespace game
