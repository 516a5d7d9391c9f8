#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/assets/Picture.h"
#include "engine/render/Texture.h"

namespace engine {
// Position of a small picture or glyph on the atlas pages, which all flat things share.
struct AtlasRegion {
    std::uint8_t page = 0;
    Vec2 from{0}, to{0}; // upper left and lower right, as fractions of the page
};

struct AtlasEntry {
    AtlasRegion place;
    Vec2 corner{0}, size{0}; // of the added Pixels, in pixels
};

// Packs small pictures into a few textures when they are first drawn, so that a whole panel needs only one draw call.
// Usable only while a window is open.
class Atlas {
public:
    static constexpr int SIDE = 2048, PAGES = 4; // pixels
    static constexpr int LARGEST = 600;          // larger pictures get a texture of their own while they are shown

    struct Pixels {
        int width = 0, height = 0;
        std::vector<std::uint8_t> rgba; // rows from the top, colours multiplied by alpha
        Vec2 corner{0};                 // not used here, but returned with the entry
    };

    // `source` and `variant` identify the content permanently. `make` is called only for new content.
    template <class Make> static const AtlasEntry& Find(const void* source, std::uint64_t variant, Make&& make)
    {
        const AtlasEntry* const known = FindKnown(source, variant);
        return known ? *known : Add(source, variant, make());
    }

    static bool isTooLarge(const Picture& picture, float texelsPerPixel);

    // The picture is halved in size as often as needed to avoid flicker at texelsPerPixel.
    static const AtlasEntry& Find(const Asset<Picture>& picture, float texelsPerPixel);

    static int revision();    // a new value invalidates all places
    static void BeginFrame(); // clears the atlas if it is full
    static const Texture* page(int number);
    static void Clear();
private:
    static const AtlasEntry* FindKnown(const void* source, std::uint64_t variant);
    static const AtlasEntry& Add(const void* source, std::uint64_t variant, const Pixels& pixels);
};

Atlas::Pixels Halved(const Atlas::Pixels& from);
} // namespace engine
