#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

struct stb_vorbis;

namespace engine {
// Turns a sound's bytes, which must outlive it, into samples.
class VorbisReader {
public:
    explicit VorbisReader(std::string_view bytes);
    ~VorbisReader();

    int rate() const { return m_rate; }         // samples a second; 0: no such sound
    int channels() const { return m_channels; } // 1 or 2, side by side in the samples
    float seconds() const { return m_seconds; }

    void Seek(double seconds);
    std::vector<std::int16_t> Read(double seconds); // less or nothing at the end
private:
    struct Close {
        void operator()(stb_vorbis* file) const;
    };

    std::unique_ptr<stb_vorbis, Close> m_file; // none: no such sound
    int m_rate = 0, m_channels = 0;
    float m_seconds = 0;
};
} // namespace engine
