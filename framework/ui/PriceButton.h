#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextLayout.h"

namespace game {
// Shows a button in grey if the player can't pay. It still reacts: a tap explains why.
inline void TintPriceButton(const engine::Ref<engine::Button>& button, bool canPay, std::string_view colour = "go")
{
    button->object().Find<engine::Image>()->SetColor(engine::ColorNamed(canPay ? colour : "off"));
}
} // namespace game
