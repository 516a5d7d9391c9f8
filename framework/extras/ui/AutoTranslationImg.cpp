#include "framework/extras/ui/AutoTranslationImg.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Pack.h"
#include "engine/ui/Image.h"
#include "framework/core/Log.h"

namespace game {
void AutoTranslationImg::Translate()
{
    const auto image = object().Find<engine::Image>();
    if (!image)
        return Log::e("Not Find Image Componment On:{0}", object().name());
    if (const std::string name = Translated(); !engine::Pack::Find(name, ".png").empty())
        image->SetSprite(engine::Assets::Load<engine::Sprite>(name), true); // otherwise it keeps its sprite
}
} // namespace game
