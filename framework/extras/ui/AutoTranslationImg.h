#pragma once
#include "framework/ui/AutoTranslation.h"

namespace game {
// An image that depends on the language: the translated text of its key is the sprite's name.
class AutoTranslationImg : public AutoTranslation {
    COMPONENT(AutoTranslationImg, AutoTranslation)
public:
    void Translate() override;
};
} // namespace game
