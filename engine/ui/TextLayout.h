#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Font.h"
#include "engine/assets/Sprite.h"
#include "engine/base/Math.h"

namespace engine {
struct TextStyle {
    Asset<Font> font, boldFont; // boldFont: for <b>
    float size = 30;            // canvas units
    float shrunk = 1;           // relative to the text's own size; also applied to <size> tags
    float lineSpacing = 1;      // of the font's line height
    bool isRich = true;         // supports <b>, <i>, <size=24>, <color=#FF8800>, <color=go> and icons such as "(coin)"
    std::string iconWord;       // is replaced by its icon even without brackets
    float iconGap = 0;          // additional space after icons
    float width = 1e6f;         // longer lines are wrapped
};

// A letter or icon. All positions are in canvas units from the upper left corner, with y pointing down.
struct TextLetter {
    static constexpr float ICON_HEIGHT = 1.15f; // relative to the text size

    const Font* font = nullptr;
    unsigned glyph = 0;
    char32_t code = 0;
    Asset<Sprite> icon; // instead of a glyph
    Vec2 at{0};         // pen position on the baseline; lower left corner of an icon
    float size = 0, advance = 0;
    std::optional<Color> color; // instead of the text's colour
    bool isItalic = false;
};

struct TextLine {
    int first = 0, count = 0;             // letters
    float top = 0, height = 0, width = 0; // width without trailing spaces
};

// A text broken into lines. The result is the same with and without a window.
class TextLayout {
public:
    TextLayout() = default;
    TextLayout(std::string_view text, const TextStyle& style);

    const std::vector<TextLetter>& letters() const { return m_letters; }
    const std::vector<TextLine>& lines() const { return m_lines; }
    Vec2 size() const { return m_size; }
private:
    void BreakLines(const TextStyle& style);
    std::vector<int> Wrap(int first, int end, float width) const; // start of each line
    void KeepClauses(std::vector<int>& lines, int end, float width) const;
    void AvoidShortLastLine(std::vector<int>& lines, int end, float width) const;
    bool mayBreakBefore(int letter) const;
    bool beginsClause(int letter) const;
    float WidthOf(int first, int end) const;
    void PutLine(int first, int end, const TextStyle& style);

    std::vector<TextLetter> m_letters;
    std::vector<TextLine> m_lines;
    Vec2 m_size{0};
};

std::u32string ToCodes(std::string_view utf8); // invalid bytes become �
std::string ToUtf8(std::u32string_view codes);
Color ColorNamed(std::string_view text, Color otherwise = Color(1)); // "go", "#3A3D4D" or "2B2D42C7"
} // namespace engine
