#pragma once
#include "engine/scene/Template.h"
#include "framework/Engine.h"

namespace game {
// Coloured pieces that fly up around its place, and fall.
class Confetti : public Component {
    COMPONENT(Confetti, Component, m_Piece, count)
public:
    void Burst();
private:
    Asset<engine::Template> m_Piece;
    int count = 30;
};
} // namespace game
