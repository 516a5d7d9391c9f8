#include "engine/audio/Voice.h"

#include <algorithm>
#include <array>

#include "engine/audio/VorbisReader.h"

#include <AL/al.h>

namespace engine {
namespace {
constexpr float LONGEST_DECODED = 2.5f; // seconds; decoding takes about a millisecond, once
constexpr double PIECE = 0.1;           // seconds; long clips are decoded in pieces
constexpr int PIECES = 12, AT_ONCE = 2; // pieces to decode ahead, and per frame: more would be noticeable
constexpr ALenum SPATIALIZE = 0x1214;   // AL_SOURCE_SPATIALIZE_SOFT, which some headers lack

void Fill(ALuint buffer, const VorbisReader& reader, const std::vector<std::int16_t>& samples)
{
    const ALenum format = reader.channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16;
    alBufferData(buffer, format, samples.data(), ALsizei(samples.size() * 2), reader.rate());
}

struct Decoded {
    explicit Decoded(const AudioClip& clip)
    {
        VorbisReader reader(clip.bytes());
        alGenBuffers(1, &buffer);
        Fill(buffer, reader, reader.Read(double(clip.seconds()) + 0.01));
    }
    ~Decoded()
    {
        if (device == SoundDevice::number())
            alDeleteBuffers(1, &buffer);
    }
    Decoded(const Decoded&) = delete;
    Decoded& operator=(const Decoded&) = delete;

    ALuint buffer = 0;
    int device = SoundDevice::number();
};

// OpenAL uses right-handed coordinates.
std::array<float, 3> ToOpenAl(Vec3 point) { return {point.x, point.y, -point.z}; }
} // namespace

struct Voice::Stream {
    explicit Stream(const AudioClip& clip) : reader(clip.bytes()) { alGenBuffers(PIECES, buffers.data()); }

    VorbisReader reader;
    std::array<ALuint, PIECES> buffers{};
    int used = 0;
    bool isAtEnd = false;
};

Voice::Voice(const Asset<AudioClip>& clip, const Settings& settings, double begin)
    : m_clip(clip), m_device(SoundDevice::number())
{
    alGetError();
    alGenSources(1, &m_source);
    if (alGetError() != AL_NO_ERROR) {
        m_source = 0;
        return;
    }
    if (clip->seconds() > LONGEST_DECODED) {
        m_stream = std::make_unique<Stream>(*clip);
        m_stream->reader.Seek(begin);
    } else {
        auto decoded = std::static_pointer_cast<const Decoded>(clip->m_decoded);
        if (!decoded || decoded->device != m_device)
            clip->m_decoded = decoded = std::make_shared<const Decoded>(*clip);
        alSourcei(m_source, AL_BUFFER, ALint(decoded->buffer));
        alSourcef(m_source, AL_SEC_OFFSET, float(begin));
    }
    Update(settings);
    alSourcePlay(m_source);
}

Voice::~Voice()
{
    if (!m_source || isLost())
        return;
    alDeleteSources(1, &m_source);
    if (m_stream)
        alDeleteBuffers(PIECES, m_stream->buffers.data());
}

void Voice::Update(const Settings& settings)
{
    if (!m_source || isLost())
        return;
    m_loops = settings.loops;
    const bool hasPosition = settings.far > 0;
    alSourcef(m_source, AL_GAIN, std::max(0.0f, settings.volume));
    alSourcef(m_source, AL_PITCH, std::max(0.01f, settings.pitch));
    alSourcei(m_source, SPATIALIZE, hasPosition);
    alSourcei(m_source, AL_SOURCE_RELATIVE, !hasPosition);
    alSourcefv(m_source, AL_POSITION, ToOpenAl(hasPosition ? settings.place : Vec3(0)).data());
    alSourcef(m_source, AL_REFERENCE_DISTANCE, std::max(0.0f, settings.near));
    alSourcef(m_source, AL_MAX_DISTANCE, std::max(settings.near + 0.001f, settings.far));
    if (m_stream)
        QueueBuffers(AT_ONCE);
    else
        alSourcei(m_source, AL_LOOPING, settings.loops);
}

void Voice::FadeOut()
{
    if (m_source && !isLost())
        SoundDevice::FadeOut(m_source);
}

void Voice::QueueBuffers(int pieces)
{
    ALint free = 0;
    alGetSourcei(m_source, AL_BUFFERS_PROCESSED, &free);
    for (; pieces > 0 && !m_stream->isAtEnd && (free > 0 || m_stream->used < PIECES); --pieces) {
        std::vector<std::int16_t> samples = m_stream->reader.Read(PIECE);
        if (samples.empty() && m_loops) {
            m_stream->reader.Seek(0);
            samples = m_stream->reader.Read(PIECE);
        }
        m_stream->isAtEnd = samples.empty();
        if (samples.empty())
            break;
        ALuint buffer = 0;
        if (m_stream->used < PIECES) {
            buffer = m_stream->buffers[std::size_t(m_stream->used++)];
        } else {
            alSourceUnqueueBuffers(m_source, 1, &buffer);
            --free;
        }
        Fill(buffer, m_stream->reader, samples);
        alSourceQueueBuffers(m_source, 1, &buffer);
    }
    ALint state = 0;
    alGetSourcei(m_source, AL_SOURCE_STATE, &state);
    if (state == AL_STOPPED && !m_stream->isAtEnd) // it ran out of data in a long frame
        alSourcePlay(m_source);
}

bool Voice::isLost() const { return m_device != SoundDevice::number(); }

bool Voice::isOver() const
{
    if (!m_source || isLost())
        return true;
    ALint state = 0;
    alGetSourcei(m_source, AL_SOURCE_STATE, &state);
    return state == AL_STOPPED && (!m_stream || m_stream->isAtEnd);
}

void Voice::PlaceListener(Vec3 place, Quat turn)
{
    const auto forward = ToOpenAl(turn * Vec3(0, 0, 1)), up = ToOpenAl(turn * Vec3(0, 1, 0));
    const float orientation[]{forward[0], forward[1], forward[2], up[0], up[1], up[2]};
    alListenerfv(AL_POSITION, ToOpenAl(place).data());
    alListenerfv(AL_ORIENTATION, orientation);
}
} // namespace engine
