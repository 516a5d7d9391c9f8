#pragma once
#include "engine/ui/Text.h"
#include "framework/Engine.h"

namespace game {
// So many gems or chests.
class BattleRewardItem : public Component {
    COMPONENT(BattleRewardItem, Component, m_TxtValue)
public:
    void SetInfo(int count); // not to be seen without any

    static void ShowGains(Vec3 from, int gems, int chests); // they rise from there, each unless it is 0
private:
    Ref<engine::Text> m_TxtValue;
};
} // namespace game
