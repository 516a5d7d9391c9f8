#pragma once
#include "framework/ui/AutoTranslation.h"

namespace game {
// A picture that differs between languages: the text of its key names the sprite.
class AutoTranslationImg : public AutoTranslation {
    COMPONENT(AutoTranslationImg, AutoTranslation)
public:
    void Translate() override;
};
} // namespace game
