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

// What is left of a row when each byte is foretold from those to the left, above, and between them.
void Foretell(const std::uint8_t* row, const std::uint8_t* above, std::string& rest)
{
    rest[0] = 4; // this way
    for (std::size_t i = 0; i + 1 < rest.size(); ++i) {
        const int a = i < 4 ? 0 : row[i - 4], b = above ? above[i] : 0, c = i < 4 || !above ? 0 : above[i - 4];
        const int farA = std::abs(b - c), farB = std::abs(a - c), farC = std::abs(a + b - 2 * c);
        const int guess = farA <= farB && farA <= farC ? a : farB <= farC ? b : c;
        rest[i + 1] = char(row[i] - guess);
    }
}
} // namespace

// Row by row: a second copy of the picture would be the most memory that a run with a shot ever takes.
bool SavePng(const std::string& path, int width, int height, const std::vector<std::uint8_t>& pixels)
{
    const std::size_t length = std::size_t(width) * 4;
    if (width <= 0 || height <= 0 || pixels.size() < length * std::size_t(height))
        return false;
    z_stream stream{};
    if (deflateInit(&stream, 6) != Z_OK)
        return false;
    std::string row(length + 1, '\0'), packed = "IDAT";
    std::array<char, 1 << 15> part;
    for (int y = 0; y < height; ++y) {
        const std::uint8_t* const from = &pixels[length * std::size_t(y)];
        Foretell(from, y > 0 ? from - length : nullptr, row);
        stream.next_in = const_cast<Bytef*>(BytesOf(row));
        stream.avail_in = uInt(row.size());
        do {
            stream.next_out = reinterpret_cast<Bytef*>(part.data());
            stream.avail_out = uInt(part.size());
            deflate(&stream, y + 1 < height ? Z_NO_FLUSH : Z_FINISH);
            packed.append(part.data(), part.size() - stream.avail_out);
        } while (stream.avail_out == 0);
    }
    deflateEnd(&stream);
    constexpr std::string_view KIND("\x08\x06\0\0\0", 5); // eight bits for each of red, green, blue and alpha
    const Number columns = ToBytes(std::uint32_t(width)), rows = ToBytes(std::uint32_t(height));
    std::string file = "\x89PNG\r\n\x1a\n";
    AddChunk(file, std::string("IHDR").append(columns.data(), 4).append(rows.data(), 4).append(KIND));
    AddChunk(file, std::move(packed));
    AddChunk(file, "IEND");
    return Files::Write(path, file);
}

bool SaveScreen(const std::string& path)
{
    return Window::isOpen() && SavePng(path, Window::width(), Window::height(), Window::Pixels());
}
} // namespace engine
