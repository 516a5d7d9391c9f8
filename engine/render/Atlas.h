#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/assets/Picture.h"
#include "engine/render/Texture.h"

namespace engine {
// Where a small picture or letter lies on the pages that everything flat shares.
struct AtlasPlace {
    std::uint8_t page = 0;
    Vec2 from{0}, to{0}; // upper left and lower right, in shares of the page
};

struct AtlasEntry {
    AtlasPlace place;
    Vec2 corner{0}, size{0}; // of what was put there, in pixels
};

// Collects small pictures on few textures while they are drawn for the first time, so that a whole panel takes one
// call. Only while a window is open.
class Atlas {
public:
    static constexpr int SIDE = 2048, PAGES = 4; // pixels
    static constexpr int LARGEST = 600;          // what is larger gets a texture of its own, for as long as it is shown

    struct Pixels {
        int width = 0, height = 0;
        std::vector<std::uint8_t> rgba; // rows from the top, colours multiplied by alpha
        Vec2 corner{0};                 // kept for whoever shows it
    };

    // Which and variant name the thing for good. make is only called for what is new.
    template <class Make> static const AtlasEntry& Find(const void* which, std::uint64_t variant, Make&& make)
    {
        const AtlasEntry* const known = Known(which, variant);
        return known ? *known : Add(which, variant, make());
    }

    static bool isTooLarge(const Picture& picture, float texelsPerPixel);

    // Halved as often as needed to be shown at texelsPerPixel without flickering.
    static const AtlasEntry& Find(const Asset<Picture>& picture, float texelsPerPixel);

    static int edition();     // another one: all places are void
    static void BeginFrame(); // starts anew when it has become full
    static const Texture* page(int number);
    static void Clear();
private:
    static const AtlasEntry* Known(const void* which, std::uint64_t variant);
    static const AtlasEntry& Add(const void* which, std::uint64_t variant, const Pixels& pixels);
};

Atlas::Pixels Halved(const Atlas::Pixels& from);
} // namespace engine
