#include "engine/assets/Png.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include <zlib.h>

#include "engine/platform/Files.h"
#include "engine/platform/Window.h"

namespace engine {
namespace {
using Number = std::array<char, 4>;

Number ToBytes(std::uint32_t number)
{
    return {char(number >> 24), char(number >> 16), char(number >> 8), char(number)};
}

const Bytef* BytesOf(const std::string& text) { return reinterpret_cast<const Bytef*>(text.data()); }

void AddChunk(std::string& file, std::string chunk) // its name comes first
{
    const Number length = ToBytes(std::uint32_t(chunk.size() - 4)),
                 sum = ToBytes(std::uint32_t(crc32(0, BytesOf(chunk), uInt(chunk.size()))));
    file.append(length.data(), 4).append(chunk).append(sum.data(), 4);
}

// Row by row: a second copy of the picture would be the most memory that a run with a shot ever takes.
class PngWriter {
public:
    PngWriter(int width, int height) : m_width(width), m_height(height), m_above(std::size_t(width) * 4)
    {
        m_isSound = width > 0 && height > 0 && deflateInit(&m_stream, 6) == Z_OK;
        m_row.resize(m_above.size() + 1);
    }
    ~PngWriter() { deflateEnd(&m_stream); }
    PngWriter(const PngWriter&) = delete;

    void Add(const std::uint8_t* row)
    {
        Foretell(row);
        std::copy_n(row, m_above.size(), m_above.begin());
        m_stream.next_in = const_cast<Bytef*>(BytesOf(m_row));
        m_stream.avail_in = uInt(m_row.size());
        Pack(Z_NO_FLUSH);
    }

    bool Save(const std::string& path)
    {
        if (!m_isSound)
            return false;
        Pack(Z_FINISH);
        constexpr std::string_view KIND("\x08\x06\0\0\0", 5); // eight bits for each of red, green, blue and alpha
        const Number columns = ToBytes(std::uint32_t(m_width)), rows = ToBytes(std::uint32_t(m_height));
        std::string file = "\x89PNG\r\n\x1a\n";
        AddChunk(file, std::string("IHDR").append(columns.data(), 4).append(rows.data(), 4).append(KIND));
        AddChunk(file, std::move(m_packed));
        AddChunk(file, "IEND");
        return Files::Write(path, file);
    }
private:
    // What is left of a row when each byte is foretold from those to the left, above, and between them.
    void Foretell(const std::uint8_t* row)
    {
        m_row[0] = 4; // this way
        for (std::size_t i = 0; i < m_above.size(); ++i) {
            const int a = i < 4 ? 0 : row[i - 4], b = m_above[i], c = i < 4 ? 0 : m_above[i - 4];
            const int farA = std::abs(b - c), farB = std::abs(a - c), farC = std::abs(a + b - 2 * c);
            const int guess = farA <= farB && farA <= farC ? a : farB <= farC ? b : c;
            m_row[i + 1] = char(row[i] - guess);
        }
    }
    void Pack(int how)
    {
        std::array<char, 1 << 15> part;
        do {
            m_stream.next_out = reinterpret_cast<Bytef*>(part.data());
            m_stream.avail_out = uInt(part.size());
            deflate(&m_stream, how);
            m_packed.append(part.data(), part.size() - m_stream.avail_out);
        } while (m_stream.avail_out == 0);
    }

    int m_width, m_height;
    std::vector<std::uint8_t> m_above;
    std::string m_row, m_packed = "IDAT";
    z_stream m_stream{};
    bool m_isSound;
};
} // namespace

bool SavePng(const std::string& path, int width, int height, const std::vector<std::uint8_t>& pixels)
{
    const std::size_t length = std::size_t(std::max(width, 0)) * 4;
    if (length == 0 || height <= 0 || pixels.size() < length * std::size_t(height))
        return false;
    PngWriter png(width, height);
    for (int y = 0; y < height; ++y)
        png.Add(&pixels[length * std::size_t(y)]);
    return png.Save(path);
}

bool SaveScreen(const std::string& path)
{
    constexpr int AT_ONCE = 64; // rows
    if (!Window::isOpen())
        return false;
    const int width = Window::width(), height = Window::height();
    PngWriter png(width, height);
    for (int top = 0; top < height; top += AT_ONCE) {
        const std::vector<std::uint8_t> part = Window::Pixels(top, std::min(AT_ONCE, height - top));
        for (std::size_t row = 0; row < part.size(); row += std::size_t(width) * 4)
            png.Add(&part[row]);
    }
    return png.Save(path);
}
} // namespace engine
