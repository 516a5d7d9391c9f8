#include "engine/audio/VorbisReader.h"

#include <algorithm>
#include <cstdio>
#include <cstring>

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

namespace engine {
struct VorbisReader::File {
    std::string_view bytes;
    std::size_t place = 0;
    OggVorbis_File vorbis{};
    bool isOpen = false;

    static std::size_t Read(void* to, std::size_t size, std::size_t count, void* source)
    {
        File& file = *static_cast<File*>(source);
        const std::size_t length = std::min(size * count, file.bytes.size() - file.place);
        std::memcpy(to, file.bytes.data() + file.place, length);
        file.place += length;
        return size ? length / size : 0;
    }
    static int Seek(void* source, ogg_int64_t offset, int from)
    {
        File& file = *static_cast<File*>(source);
        const auto size = ogg_int64_t(file.bytes.size());
        const ogg_int64_t place = offset + (from == SEEK_SET ? 0 : from == SEEK_CUR ? ogg_int64_t(file.place) : size);
        if (place < 0 || place > size)
            return -1;
        file.place = std::size_t(place);
        return 0;
    }
    static long Tell(void* source) { return long(static_cast<File*>(source)->place); }
};

VorbisReader::VorbisReader(std::string_view bytes) : m_file(std::make_unique<File>())
{
    m_file->bytes = bytes;
    const ov_callbacks callbacks{File::Read, File::Seek, nullptr, File::Tell};
    m_file->isOpen = ov_open_callbacks(m_file.get(), &m_file->vorbis, nullptr, 0, callbacks) == 0;
    if (!m_file->isOpen)
        return;
    const vorbis_info& facts = *ov_info(&m_file->vorbis, -1);
    const double seconds = ov_time_total(&m_file->vorbis, -1);
    if (facts.channels < 1 || facts.channels > 2 || facts.rate <= 0 || seconds <= 0)
        return;
    m_rate = int(facts.rate);
    m_channels = facts.channels;
    m_seconds = float(seconds);
}

VorbisReader::~VorbisReader()
{
    if (m_file->isOpen)
        ov_clear(&m_file->vorbis);
}

void VorbisReader::Seek(double seconds)
{
    if (m_rate)
        ov_time_seek(&m_file->vorbis, std::clamp(seconds, 0.0, double(m_seconds)));
}

std::vector<std::int16_t> VorbisReader::Read(double seconds)
{
    std::vector<std::int16_t> samples(std::size_t(seconds * m_rate) * std::size_t(m_channels));
    std::size_t filled = 0;
    while (filled < samples.size()) {
        int section = 0;
        const long bytes = ov_read(&m_file->vorbis, reinterpret_cast<char*>(samples.data() + filled),
                                   int((samples.size() - filled) * 2), 0, 2, 1, &section);
        if (bytes == OV_HOLE)
            continue; // damaged; it goes on behind
        if (bytes <= 0)
            break;
        filled += std::size_t(bytes) / 2;
    }
    samples.resize(filled);
    return samples;
}
} // namespace engine
