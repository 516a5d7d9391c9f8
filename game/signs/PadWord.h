#pragma once
#include "engine/ui/RectTransform.h"
#include "framework/Engine.h"

namespace game {
// A word painted on the ground. It moves aside for a player who stands on it.
class PadWord : public Component {
    COMPONENT(PadWord, Component, m_Label)
public:
    void ShowIn(float seconds); // when its building has appeared
protected:
    void OnStart() override;
    void OnFrame(float seconds) override;
private:
    float RoomBeside(Vec2 feet) const;

    Ref<engine::RectTransform> m_Label;
};
} // namespace game
