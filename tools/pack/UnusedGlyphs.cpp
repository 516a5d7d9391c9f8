#include "tools/pack/UnusedGlyphs.h"

#include <algorithm>
#include <cstdint>
#include <set>
#include <string_view>

#include "engine/assets/Font.h"

namespace {
std::size_t ReadNumber(std::string_view bytes, std::size_t at, std::size_t length)
{
    std::size_t number = 0;
    for (const char byte : bytes.substr(at, length))
        number = number << 8 | std::uint8_t(byte);
    return number;
}

// An index in a "CFF" font: the number of entries, the size of an offset, the offsets, and the entries one after
// another.
class CffIndex {
public:
    CffIndex(std::string_view file, std::size_t at)
        : m_file(file), m_count(ReadNumber(file, at, 2)), m_offsetSize(ReadNumber(file, at + 2, 1)), m_offsets(at + 3)
    {}
    std::size_t count() const { return m_count; }
    std::size_t begin(std::size_t i) const // also the end of the previous one
    {
        return m_offsets + (m_count + 1) * m_offsetSize - 1 +
               ReadNumber(m_file, m_offsets + i * m_offsetSize, m_offsetSize);
    }

private:
    std::string_view m_file;
    std::size_t m_count, m_offsetSize, m_offsets;
};

// Finds the offset of the glyph shapes. Each entry consists of one or more numbers, followed by an operator byte.
std::size_t OffsetOfShapes(std::string_view dictionary)
{
    enum { SHAPES = 17, LONG_OPERATOR = 12, TWO_BYTES = 28, FOUR_BYTES = 29, FRACTION = 30, ONE_MORE_BYTE = 247 };
    std::size_t number = 0;
    for (std::size_t i = 0; i < dictionary.size();) {
        const int kind = std::uint8_t(dictionary[i++]);
        if (kind == SHAPES)
            return number;
        if (kind == FRACTION)
            while ((dictionary.at(i++) & 15) != 15) {}
        const std::size_t length = kind == FOUR_BYTES                               ? 4
                                   : kind == TWO_BYTES                              ? 2
                                   : kind == LONG_OPERATOR || kind >= ONE_MORE_BYTE ? 1
                                                                                    : 0;
        number = ReadNumber(dictionary, i, length);
        i += length;
    }
    return 0;
}

CffIndex ShapesOf(std::string_view font)
{
    constexpr std::size_t TABLES = 12, TABLE = 16; // bytes: start of the table directory, and size of an entry
    std::size_t entry = TABLES;
    while (font.substr(entry, 4) != "CFF ")
        entry += TABLE;
    const std::size_t begin = ReadNumber(font, entry + 8, 4);
    const CffIndex names(font, begin + ReadNumber(font, begin + 2, 1)), dictionary(font, names.begin(names.count()));
    const std::size_t first = dictionary.begin(0);
    return {font, begin + OffsetOfShapes(font.substr(first, dictionary.begin(1) - first))};
}

// Only characters that take three bytes in UTF-8, as all Chinese ones do.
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

void EraseUnusedGlyphs(std::string& font, const std::vector<engine::PackEntry>& texts)
{
    constexpr char32_t FIRST = 0x3040, END = 0xFF00; // outside are other letters and punctuation
    constexpr char NOTHING = 14;                     // the operator that ends a shape
    const engine::Font known(font);
    const std::set<char32_t> used = LettersOf(texts);
    std::set<unsigned> kept = {0}; // the glyph for missing letters
    for (char32_t code = ' '; code <= 0xFFFF; ++code)
        if (code < FIRST || code >= END || used.contains(code))
            kept.insert(known.letter(code).glyph);
    const CffIndex shapes = ShapesOf(font);
    for (std::size_t i = 0; i < shapes.count(); ++i)
        if (!kept.contains(unsigned(i)))
            std::fill(font.begin() + std::ptrdiff_t(shapes.begin(i)),
                      font.begin() + std::ptrdiff_t(shapes.begin(i + 1)), NOTHING);
}
