#pragma once
#include "engine/ui/Text.h"
#include "framework/Engine.h"

namespace game {
// So many gems or chests.
class BattleRewardItem : public Component {
    COMPONENT(BattleRewardItem, Component, m_TxtValue)
public:
    void SetInfo(int count) // not to be seen without any
    {
        object().SetActive(count > 0);
        m_TxtValue->Set("x{0}", count);
    }
private:
    Ref<engine::Text> m_TxtValue;
};
} // namespace game
