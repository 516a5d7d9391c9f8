#pragma once
#include <memory>
#include <string>

#include "engine/assets/Assets.h"

namespace engine {
// A sound in Ogg Vorbis format. Its length is read from the file's headers, so it is the same without a device.
class AudioClip {
public:
    AudioClip(std::string bytes, float seconds) : m_bytes(std::move(bytes)), m_seconds(seconds) {}

    float seconds() const { return m_seconds; }
    const std::string& bytes() const { return m_bytes; }
private:
    friend class Voice;

    std::string m_bytes;
    float m_seconds;
    mutable std::shared_ptr<const void> m_decoded; // of short clips, once they have been played
};

template <> struct AssetKind<AudioClip> {
    static constexpr std::string_view ENDING = ".ogg";
    static std::unique_ptr<AudioClip> Load(const AssetFile& file);
};
} // namespace engine
