#include "tools/pack/Pictures.h"

#include <algorithm>
#include <thread>

#include <webp/encode.h>

#include "engine/assets/Picture.h"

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
    config.exact = 1; // colours below transparent pixels are seen when a picture is drawn smaller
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
    const std::size_t threads = std::max(1u, std::thread::hardware_concurrency());
    std::vector<std::jthread> painters;
    for (std::size_t first = 0; first < threads; ++first)
        painters.emplace_back([&entries, first, threads] {
            for (std::size_t i = first; i < entries.size(); i += threads) {
                const auto picture = entries[i].path.ends_with(".png") ? Picture::Read(entries[i].bytes) : nullptr;
                if (std::string small = picture ? AsWebP(*picture) : "";
                    !small.empty() && small.size() < entries[i].bytes.size())
                    entries[i].bytes = std::move(small);
            }
        });
}
