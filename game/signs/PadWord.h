#pragma once
#include "engine/ui/RectTransform.h"
#include "framework/Engine.h"

namespace game {
// A word that lies on a painted place. It steps aside for whoever stands there.
class PadWord : public Component {
    COMPONENT(PadWord, Component, m_Label)
public:
    void ShowIn(float seconds); // when its house stands
protected:
    void OnStart() override;
    void OnFrame(float seconds) override;
private:
    float RoomBeside(Vec2 feet) const;

    Ref<engine::RectTransform> m_Label;
};
} // namespace game
