#include "engine/audio/VorbisReader.h"

#include <algorithm>

#define STB_VORBIS_NO_STDIO
#define STB_VORBIS_NO_PUSHDATA_API
#include <stb/stb_vorbis.h>

namespace engine {
void VorbisReader::Close::operator()(stb_vorbis* file) const { stb_vorbis_close(file); }

VorbisReader::VorbisReader(std::string_view bytes)
    : m_file(stb_vorbis_open_memory(reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()), nullptr,
                                    nullptr))
{
    if (!m_file)
        return;
    const stb_vorbis_info facts = stb_vorbis_get_info(m_file.get());
    const float seconds = stb_vorbis_stream_length_in_seconds(m_file.get());
    if (facts.channels < 1 || facts.channels > 2 || facts.sample_rate == 0 || !(seconds > 0))
        return;
    m_rate = int(facts.sample_rate);
    m_channels = facts.channels;
    m_seconds = seconds;
}

VorbisReader::~VorbisReader() = default;

void VorbisReader::Seek(double seconds)
{
    if (m_rate)
        stb_vorbis_seek(m_file.get(), unsigned(std::clamp(seconds, 0.0, double(m_seconds)) * m_rate));
}

std::vector<std::int16_t> VorbisReader::Read(double seconds)
{
    std::vector<std::int16_t> samples(std::size_t(seconds * m_rate) * std::size_t(m_channels));
    const int read = samples.empty() ? 0
                                     : stb_vorbis_get_samples_short_interleaved(m_file.get(), m_channels,
                                                                                samples.data(), int(samples.size()));
    samples.resize(std::size_t(read) * std::size_t(m_channels));
    return samples;
}
} // namespace engine
