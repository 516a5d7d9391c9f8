#include "engine/assets/Sprite.h"

#include <algorithm>

#include "engine/base/Json.h"

namespace engine {
// Missing measures are no error: the pictures are shown in their size in pixels.
std::unique_ptr<SpriteSheet> AssetKind<SpriteSheet>::Load(std::string_view name)
{
    auto sheet = std::make_unique<SpriteSheet>();
    if (const std::string path = Pack::Find(name, ".json"); !path.empty())
        ReadJson(Pack::Read(path).value_or("{}"), *sheet);
    return sheet;
}

std::unique_ptr<Sprite> AssetKind<Sprite>::Load(std::string_view name)
{
    auto sprite = std::make_unique<Sprite>();
    sprite->sheet = Assets::Load<SpriteSheet>("sprites");
    sprite->picture = Assets::Load<Picture>(name);
    sprite->size = {sprite->picture->width, sprite->picture->height};
    const auto row = std::ranges::find(sprite->sheet->sprites, sprite->picture.name(), &SpriteSheet::Row::name);
    if (row == sprite->sheet->sprites.end())
        return sprite;
    sprite->size = {row->size[0], row->size[1]};
    sprite->border = {row->border[0], row->border[1], row->border[2], row->border[3]};
    sprite->pixelsPerUnit = sprite->sheet->density;
    sprite->isTinted = row->tint;
    sprite->isRepeated = row->repeat;
    return sprite;
}
} // namespace engine
