#include "game/nature/OreCtrller.h"

namespace game {
void OreCtrller::OnStart()
{
    TreeCtrller::OnStart();
    ShowRubble(false);
}

void OreCtrller::ShowRubble(bool isShown) { object().Child("Stump")->SetActive(isShown); }

void OreCtrller::Shake()
{
    engine::ShakeAngles(object(), {.seconds = 0.1f, .strength = {4, 0, 4}, .vibrato = 5, .randomness = 90});
}

void OreCtrller::ShowFelled()
{
    stand()->SetActive(false);
    ShowRubble(true);
}

void OreCtrller::OnGrown()
{
    ShowRubble(false);
    TreeCtrller::OnGrown();
}
} // namespace game
