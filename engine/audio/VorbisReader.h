#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

struct stb_vorbis;

namespace engine {
// Decodes a sound, whose bytes must outlive the reader.
class VorbisReader {
public:
    explicit VorbisReader(std::string_view bytes);
    ~VorbisReader();

    int rate() const { return m_rate; }         // samples per second; 0 if the sound is invalid
    int channels() const { return m_channels; } // 1 or 2, interleaved in the samples
    float seconds() const { return m_seconds; }

    void Seek(double seconds);
    std::vector<std::int16_t> Read(double seconds); // less or nothing at the end
private:
    struct Close {
        void operator()(stb_vorbis* file) const;
    };

    std::unique_ptr<stb_vorbis, Close> m_file; // null if the sound is invalid
    int m_rate = 0, m_channels = 0;
    float m_seconds = 0;
};
} // namespace engine
