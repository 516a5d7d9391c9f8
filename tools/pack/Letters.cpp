#include "tools/pack/Letters.h"

#include <algorithm>
#include <cstdint>
#include <set>
#include <string_view>

#include "engine/assets/Font.h"

namespace {
std::size_t Number(std::string_view bytes, std::size_t at, std::size_t length)
{
    std::size_t number = 0;
    for (const char byte : bytes.substr(at, length))
        number = number << 8 | std::uint8_t(byte);
    return number;
}

// As fonts with "CFF" shapes have it: how many things, the length of a place, the places, and the things one after the other.
class List {
public:
    List(std::string_view file, std::size_t at)
        : m_file(file), m_count(Number(file, at, 2)), m_length(Number(file, at + 2, 1)), m_places(at + 3)
    {}
    std::size_t count() const { return m_count; }
    std::size_t begin(std::size_t i) const // the end is where the next one begins
    {
        return m_places + (m_count + 1) * m_length - 1 + Number(m_file, m_places + i * m_length, m_length);
    }

private:
    std::string_view m_file;
    std::size_t m_count, m_length, m_places;
};

// Each fact is a number or more, and behind them a byte that says what they mean.
std::size_t PlaceOfShapes(std::string_view facts)
{
    enum { SHAPES = 17, LONG_WORD = 12, TWO_BYTES = 28, FOUR_BYTES = 29, FRACTION = 30, ONE_MORE_BYTE = 247 };
    std::size_t number = 0;
    for (std::size_t i = 0; i < facts.size();) {
        const int kind = std::uint8_t(facts[i++]);
        if (kind == SHAPES)
            return number;
        if (kind == FRACTION)
            while ((facts.at(i++) & 15) != 15) {}
        const std::size_t length = kind == FOUR_BYTES                           ? 4
                                   : kind == TWO_BYTES                          ? 2
                                   : kind == LONG_WORD || kind >= ONE_MORE_BYTE ? 1
                                                                                : 0;
        number = Number(facts, i, length);
        i += length;
    }
    return 0;
}

List ShapesOf(std::string_view font)
{
    constexpr std::size_t TABLES = 12, TABLE = 16; // bytes: where their list begins, and the length of a line
    std::size_t line = TABLES;
    while (font.substr(line, 4) != "CFF ")
        line += TABLE;
    const std::size_t begin = Number(font, line + 8, 4);
    const List names(font, begin + Number(font, begin + 2, 1)), facts(font, names.begin(names.count()));
    const std::size_t first = facts.begin(0);
    return {font, begin + PlaceOfShapes(font.substr(first, facts.begin(1) - first))};
}

// Those that take three bytes, as all of Chinese do.
std::set<char32_t> LettersOf(const std::vector<engine::PackEntry>& texts)
{
    std::set<char32_t> letters;
    for (const engine::PackEntry& text : texts)
        if (text.path.ends_with(".txt") || text.path.ends_with(".json"))
            for (std::size_t i = 0; i + 2 < text.bytes.size(); ++i)
                if ((text.bytes[i] & 0xF0) == 0xE0)
                    letters.insert((text.bytes[i] & 0x0Fu) << 12 | (text.bytes[i + 1] & 0x3Fu) << 6 |
                                   (text.bytes[i + 2] & 0x3Fu));
    return letters;
}
} // namespace

void EmptyUnreadLetters(std::string& font, const std::vector<engine::PackEntry>& texts)
{
    constexpr char32_t FIRST = 0x3040, END = 0xFF00; // before and behind them are other letters, and marks
    constexpr char NOTHING = 14;                     // the word that ends a shape
    const engine::Font known(font);
    const std::set<char32_t> read = LettersOf(texts);
    std::set<unsigned> kept = {0}; // what stands for missing ones
    for (char32_t code = ' '; code <= 0xFFFF; ++code)
        if (code < FIRST || code >= END || read.contains(code))
            kept.insert(known.letter(code).glyph);
    const List shapes = ShapesOf(font);
    for (std::size_t i = 0; i < shapes.count(); ++i)
        if (!kept.contains(unsigned(i)))
            std::fill(font.begin() + std::ptrdiff_t(shapes.begin(i)),
                      font.begin() + std::ptrdiff_t(shapes.begin(i + 1)), NOTHING);
}
