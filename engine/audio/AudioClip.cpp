#include "engine/audio/AudioClip.h"

#include "engine/audio/VorbisReader.h"

namespace engine {
std::unique_ptr<AudioClip> AssetKind<AudioClip>::Load(const AssetFile& file)
{
    const float seconds = VorbisReader(file.bytes).seconds();
    if (seconds > 0)
        return std::make_unique<AudioClip>(file.bytes, seconds);
    WriteLog(LogKind::Error, "\"" + file.path + "\" isn't a valid Ogg Vorbis file");
    return nullptr;
}
} // namespace engine
