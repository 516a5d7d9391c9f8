#include "engine/ui/Text.h"

#include "engine/ui/RectTransform.h"
#include "engine/ui/UiAssets.h"

namespace engine {
namespace {
constexpr float SHADOW_DROP = 3, LEAN = 0.2f, EDGED_ICON_GAP = 8;

// Small glyphs are stored at twice the size at which they are shown, so that they stay sharp at any position.
float Detail(float pixels) { return pixels < 64 ? 2 : 1; }

const AtlasEntry& Find(const TextLetter& letter, float pixels, float edge)
{
    const auto key =
        std::uint64_t(letter.glyph) | std::uint64_t(pixels * 4 + 0.5f) << 20 | std::uint64_t(edge * 8 + 0.5f) << 40;
    return Atlas::Find(letter.font, key, [&] {
        const Font::GlyphBitmap drawn = letter.font->Draw(letter.glyph, pixels, edge);
        if (drawn.coverage.empty())
            return Atlas::Pixels();
        // Adds an empty border, so that the soft edge isn't cut off.
        Atlas::Pixels made{drawn.width + 2, drawn.height + 2, {}, Vec2(drawn.left - 1, drawn.top + 1)};
        made.rgba.resize(std::size_t(made.width) * std::size_t(made.height) * 4);
        for (int row = 0; row < drawn.height; ++row)
            for (int column = 0; column < drawn.width; ++column)
                std::fill_n(&made.rgba[std::size_t((row + 1) * made.width + column + 1) * 4], 4,
                            drawn.coverage[std::size_t(row * drawn.width + column)]);
        return made;
    });
}

// Adds letters and icons to a mesh; `at` is the position of the letter.
struct GlyphWriter {
    FlatMesh& mesh;
    float pixelsPerUnit;

    void Put(const TextLetter& letter, Vec2 at, float edge, std::optional<Color> color) const
    {
        if (!letter.font)
            return;
        const float detail = Detail(letter.size * pixelsPerUnit) * pixelsPerUnit; // texels per unit
        const AtlasEntry& entry = Find(letter, letter.size * detail, edge * detail);
        if (entry.size.x == 0)
            return;
        const Vec2 from = at + entry.corner / detail, size = entry.size / detail;
        const float low = letter.isItalic ? (from.y - size.y - at.y) * LEAN : 0,
                    high = letter.isItalic ? (from.y - at.y) * LEAN : 0;
        FlatQuad& quad = mesh.quads.emplace_back();
        quad.corners = {Vec2(from.x + low, from.y - size.y), Vec2(from.x + size.x + low, from.y - size.y),
                        Vec2(from.x + size.x + high, from.y), Vec2(from.x + high, from.y)};
        quad.place = entry.place;
        quad.color = color.value_or(Color(1));
        quad.isTinted = !color;
    }

    void PutIcon(const TextLetter& letter, Vec2 at) const
    {
        const Sprite& icon = *letter.icon;
        const float height = letter.size * TextLetter::ICON_HEIGHT;
        const Vec2 size{height * icon.size.x / std::max(icon.size.y, 1.0f), height};
        mesh.Add({at, at + size},
                 Atlas::Find(icon.picture, float(icon.picture->height) / (height * pixelsPerUnit)).place, Color(1),
                 false);
    }
};
} // namespace

void Text::Redraw()
{
    m_layouts = {};
    Graphic::Redraw();
}

void Text::SetText(std::string text)
{
    if (text == m_text)
        return;
    m_text = std::move(text);
    Redraw();
}

void Text::SetTextSize(float size)
{
    m_size = size;
    Redraw();
}

const TextLayout& Text::LayOut(float size, float width) const
{
    for (const CachedLayout& cached : m_layouts)
        if (cached.size == size && cached.width == width)
            return cached.layout;
    const UiAssets& fonts = UiAssets::Get();
    const TextStyle style{.font = font == FontKind::Bold ? fonts.bold : fonts.plain,
                          .boldFont = fonts.bold,
                          .size = size,
                          .shrunk = m_size > 0 ? size / m_size : 1,
                          .lineSpacing = lineSpacing,
                          .isRich = isRich,
                          .iconWord = iconWord,
                          .iconGap = edgeWidth > 0 ? EDGED_ICON_GAP : 0,
                          .width = width};
    CachedLayout& cached = m_layouts[std::exchange(m_oldest, 1 - m_oldest)];
    cached = {size, width, TextLayout(m_text, style)};
    return cached.layout;
}

const TextLayout& Text::Fit(Vec2 space) const
{
    const float width = wraps ? space.x : ANY_WIDTH;
    float size = m_size;
    const auto fits = [&space](const TextLayout& layout) {
        return layout.size().x <= space.x + 0.5f && layout.size().y <= space.y + 0.5f;
    };
    if (smallest > 0)
        while (size > smallest && !fits(LayOut(size, width)))
            size = std::max(smallest, size - 1);
    return LayOut(size, width);
}

Vec2 Text::wantedSize(float width) const { return LayOut(m_size, wraps ? width : ANY_WIDTH).size(); }

const TextLayout& Text::layout() const { return Fit(rect().size()); }

float Text::Indent(const TextLine& line, const Rect& rect) const
{
    return rect.min.x + (rect.size().x - line.width) * ShareOf(alignment).x;
}

Vec2 Text::corner() const
{
    const Rect own = rect().rect();
    const TextLayout& layout = Fit(own.size());
    return {Indent(layout.lines().front(), own),
            own.max.y - (own.size().y - layout.size().y) * (1 - ShareOf(alignment).y)};
}

void Text::Build(FlatMesh& mesh, const MeshContext& context) const
{
    const TextLayout& layout = Fit(context.rect.size());
    const GlyphWriter writer{mesh, context.pixelsPerUnit};
    const float top = context.rect.max.y - (context.rect.size().y - layout.size().y) * (1 - ShareOf(alignment).y);
    const auto putAll = [&](float drop, float edgeUnits, std::optional<Color> color, bool isFace) {
        for (const TextLine& line : layout.lines()) {
            const float left = Indent(line, context.rect);
            for (int i = line.first; i < line.first + line.count; ++i) {
                const TextLetter& letter = layout.letters()[std::size_t(i)];
                const Vec2 at{left + letter.at.x, top - letter.at.y - drop};
                if (letter.icon && isFace)
                    writer.PutIcon(letter, at);
                else
                    writer.Put(letter, at, edgeUnits, isFace && letter.color ? letter.color : color);
            }
        }
    };
    if (shadow)
        putAll(SHADOW_DROP, edgeWidth, *shadow, false);
    if (edgeWidth > 0)
        putAll(0, edgeWidth, edge.value_or(Color(Vec3(context.background) * 0.4f, 1)), false);
    putAll(0, 0, std::nullopt, true);
}
} // namespace engine
