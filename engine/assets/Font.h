#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/assets/Assets.h"

namespace engine {
// The shapes of letters. Missing ones are taken from the font for Chinese, Japanese and Korean. Without that font, they
// are drawn as empty frames. All measures are relative to the text's size.
class Font {
public:
    static constexpr const char* FALLBACK = "NotoSansSC-Bold";

    struct Letter {
        const Font* font = nullptr; // the font that contains it
        unsigned glyph = 0;
        float advance = 0; // to the next letter
    };
    struct GlyphBitmap {
        int width = 0, height = 0; // in pixels
        int left = 0, top = 0;     // from the pen on the base line to the upper left corner; y up
        std::vector<std::uint8_t> coverage;
    };

    explicit Font(std::string file);
    ~Font();
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    bool isValid() const { return m_face != nullptr; } // otherwise all its letters are missing
    float ascent() const { return m_ascent; }          // of the line box, which is centred on the capitals
    float lineHeight() const { return m_lineHeight; }
    const Letter& letter(char32_t code) const;
    GlyphBitmap Draw(unsigned glyph, float pixels,
                     float edge = 0) const; // edge: draws an outline only, this many pixels to each side
private:
    struct Face;

    Letter Find(char32_t code) const;

    std::unique_ptr<Face> m_face;
    float m_ascent = 0.95f, m_lineHeight = 1.2f;
    mutable std::unordered_map<char32_t, Letter> m_letters;
    mutable bool m_hasGaps = false; // some letters are missing until FALLBACK has been downloaded
    mutable Asset<Font> m_fallback;
};

template <> struct AssetKind<Font> {
    static std::unique_ptr<Font> Load(std::string_view name);
};
} // namespace engine
