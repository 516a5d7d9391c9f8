#include "tools/pack/Pictures.h"

#include <webp/encode.h>

#include "engine/assets/Picture.h"
#include "engine/base/ThreadPool.h"

using engine::PackEntry, engine::Picture;

static std::string AsWebP(const Picture& picture)
{
    WebPConfig config;
    WebPPicture source;
    if (!WebPConfigInit(&config) || !WebPPictureInit(&source))
        return {};
    config.quality = 90;
    config.alpha_quality = 95;
    config.method = 5;
    config.use_sharp_yuv = 1;
    config.exact = 1; // keeps the colours of transparent pixels, which show when a picture is scaled down
    source.width = picture.width;
    source.height = picture.height;
    WebPMemoryWriter writer;
    WebPMemoryWriterInit(&writer);
    source.writer = WebPMemoryWrite;
    source.custom_ptr = &writer;
    const bool isWritten =
        WebPPictureImportRGBA(&source, picture.pixels.data(), picture.width * 4) && WebPEncode(&config, &source);
    std::string bytes(reinterpret_cast<const char*>(writer.mem), isWritten ? writer.size : 0);
    WebPPictureFree(&source);
    WebPMemoryWriterClear(&writer);
    return bytes;
}

void ShrinkPictures(std::vector<PackEntry>& entries)
{
    engine::ThreadPool::ParallelFor(int(entries.size()), [&entries](int i) {
        PackEntry& entry = entries[std::size_t(i)];
        const auto picture = entry.path.ends_with(".png") ? Picture::Read(entry.bytes) : nullptr;
        if (std::string small = picture ? AsWebP(*picture) : ""; !small.empty() && small.size() < entry.bytes.size())
            entry.bytes = std::move(small);
    });
}
