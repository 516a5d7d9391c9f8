#include "engine/render/Atlas.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <unordered_map>

#include "engine/assets/AssetDownloads.h"

namespace engine {
namespace {
struct Shelf {
    int page, top, height, used;
};

using Key = std::pair<const void*, std::uint64_t>;
struct KeyHash {
    std::size_t operator()(const Key& key) const
    {
        return std::hash<const void*>()(key.first) * 31 ^ std::hash<std::uint64_t>()(key.second * 0x9E3779B97F4A7C15);
    }
};

struct AtlasState {
    std::unordered_map<Key, AtlasEntry, KeyHash> entries;
    std::set<const void*> knownPictures;
    std::vector<Asset<Picture>> pictures; // kept alive, since their addresses are keys
    std::vector<Shelf> shelves;
    std::vector<Texture> pages;
    int revision = 1, bottom = 0; // bottom: end of the used part of the last page
    bool isFull = false;
    std::shared_ptr<void> awaiting = std::make_shared<char>(); // owner of callbacks for pictures still loading
};

AtlasState& atlasState()
{
    static auto& state = *new AtlasState;
    return state;
}

Shelf* LowestShelf(int width, int height, int highest)
{
    Shelf* best = nullptr;
    for (Shelf& shelf : atlasState().shelves)
        if (shelf.height >= height && shelf.height <= highest && shelf.used + width <= Atlas::SIDE &&
            (!best || shelf.height < best->height))
            best = &shelf;
    return best;
}

// The first two pages are smaller, since most games need no more.
bool AddPage()
{
    constexpr int HEIGHTS[Atlas::PAGES] = {1024, 640, 1536, 2048};
    AtlasState& atlas = atlasState();
    if (int(atlas.pages.size()) == Atlas::PAGES)
        return false;
    atlas.pages.emplace_back(Atlas::SIDE, HEIGHTS[atlas.pages.size()], Texture::Format::Rgba);
    atlas.bottom = 0;
    return true;
}

// Prefers a shelf of about this height, then a new one. Uses a much higher shelf only to avoid another page.
Shelf* ShelfFor(int width, int height)
{
    AtlasState& atlas = atlasState();
    if (Shelf* const shelf = LowestShelf(width, height, height + height / 4 + 4))
        return shelf;
    if (atlas.pages.empty() || atlas.bottom + height > atlas.pages.back().height()) {
        if (Shelf* const shelf = LowestShelf(width, height, Atlas::SIDE))
            return shelf;
        if (!AddPage())
            return nullptr;
    }
    atlas.shelves.push_back({int(atlas.pages.size()) - 1, atlas.bottom, height, 0});
    atlas.bottom += height;
    return &atlas.shelves.back();
}

// Adds a border that repeats the outermost pixels, so that stretched pictures keep an even colour up to their edges.
std::vector<std::uint8_t> Framed(const Atlas::Pixels& from)
{
    const std::ptrdiff_t length = from.width * 4;
    std::vector<std::uint8_t> framed;
    framed.reserve(std::size_t(from.width + 2) * std::size_t(from.height + 2) * 4);
    for (int y = -1; y <= from.height; ++y) {
        const auto row = from.rgba.begin() + std::clamp(y, 0, from.height - 1) * length;
        framed.insert(framed.end(), row, row + 4);
        framed.insert(framed.end(), row, row + length);
        framed.insert(framed.end(), row + length - 4, row + length);
    }
    return framed;
}

AtlasRegion AddToPage(const Atlas::Pixels& pixels)
{
    if (pixels.width <= 0 || pixels.height <= 0)
        return {};
    Shelf* const shelf = ShelfFor(pixels.width + 2, pixels.height + 2);
    if (!shelf) {
        atlasState().isFull = true;
        return {};
    }
    const Vec2 corner(shelf->used + 1, shelf->top + 1);
    Texture& page = atlasState().pages[std::size_t(shelf->page)];
    page.Update(shelf->used, shelf->top, pixels.width + 2, pixels.height + 2, Framed(pixels).data());
    shelf->used += pixels.width + 2;
    return {std::uint8_t(shelf->page), corner / page.size(),
            (corner + Vec2(pixels.width, pixels.height)) / page.size()};
}

// Uploads a picture that was loaded late to the place reserved for it.
void Fill(const AtlasRegion& place, const Atlas::Pixels& pixels)
{
    if (place.from == place.to) // the atlas was full
        return;
    Texture& page = atlasState().pages[place.page];
    const Vec2 corner = glm::round(place.from * page.size()) - 1.0f;
    page.Update(int(corner.x), int(corner.y), pixels.width + 2, pixels.height + 2, Framed(pixels).data());
}

// The picture with premultiplied alpha, halved in size `halvings` times.
Atlas::Pixels Prepared(const Picture& picture, int halvings)
{
    Atlas::Pixels pixels{picture.width, picture.height, *picture.ReadPixels(), {}};
    for (std::size_t i = 0; i < pixels.rgba.size(); i += 4)
        for (std::size_t part = 0; part < 3 && pixels.rgba[i + 3] < 255; ++part)
            pixels.rgba[i + part] = std::uint8_t((pixels.rgba[i + part] * pixels.rgba[i + 3] + 127) / 255);
    for (int i = 0; i < halvings; ++i)
        pixels = Halved(pixels);
    return pixels;
}
} // namespace

Atlas::Pixels Halved(const Atlas::Pixels& from)
{
    Atlas::Pixels half{(from.width + 1) / 2, (from.height + 1) / 2, {}, from.corner};
    half.rgba.resize(std::size_t(half.width) * std::size_t(half.height) * 4);
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
            const int x0 = 2 * x, y0 = 2 * y, x1 = std::min(x0 + 1, from.width - 1),
                      y1 = std::min(y0 + 1, from.height - 1);
            for (int part = 0; part < 4; ++part) {
                const auto at = [&](int column, int row) {
                    return int(from.rgba[std::size_t(row * from.width + column) * 4 + std::size_t(part)]);
                };
                half.rgba[std::size_t(y * half.width + x) * 4 + std::size_t(part)] =
                    std::uint8_t((at(x0, y0) + at(x1, y0) + at(x0, y1) + at(x1, y1) + 2) / 4);
            }
        }
    return half;
}

const AtlasEntry* Atlas::FindKnown(const void* source, std::uint64_t variant)
{
    const auto known = atlasState().entries.find({source, variant});
    return known != atlasState().entries.end() ? &known->second : nullptr;
}

const AtlasEntry& Atlas::Add(const void* source, std::uint64_t variant, const Pixels& pixels)
{
    return atlasState().entries[{source, variant}] = {AddToPage(pixels), pixels.corner, {pixels.width, pixels.height}};
}

static int HalvingsFor(float texelsPerPixel)
{
    return std::clamp(int(std::floor(std::log2(std::max(texelsPerPixel * 1.01f, 1.0f)))), 0, 5);
}

bool Atlas::isTooLarge(const Picture& picture, float texelsPerPixel)
{
    return std::max(picture.width, picture.height) >> HalvingsFor(texelsPerPixel) > LARGEST;
}

const AtlasEntry& Atlas::Find(const Asset<Picture>& picture, float texelsPerPixel)
{
    const int halvings = HalvingsFor(texelsPerPixel);
    if (atlasState().knownPictures.insert(picture.get()).second)
        atlasState().pictures.push_back(picture);
    if (const AtlasEntry* const known = FindKnown(picture.get(), std::uint64_t(halvings)))
        return *known;
    const AtlasEntry& entry = Add(picture.get(), std::uint64_t(halvings), Prepared(*picture, halvings));
    if (AssetDownloads::isDownloadPending(picture->path))
        AssetDownloads::WhenDownloaded(
            picture->path, atlasState().awaiting,
            [picture = picture.get(), halvings, place = entry.place] { Fill(place, Prepared(*picture, halvings)); });
    return entry;
}

int Atlas::revision() { return atlasState().revision; }
const Texture* Atlas::page(int number)
{
    return number < int(atlasState().pages.size()) ? &atlasState().pages[std::size_t(number)] : nullptr;
}

void Atlas::BeginFrame()
{
    if (atlasState().isFull)
        Clear();
}

void Atlas::Clear()
{
    const int next = atlasState().revision + 1;
    atlasState() = {};
    atlasState().revision = next;
}
} // namespace engine
