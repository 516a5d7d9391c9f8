#include "framework/extras/data/FileStreams.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/assets/Pack.h"
#include "framework/core/Log.h"

namespace game {
using engine::Pack;

static constexpr std::string_view CONTENT = "tidewood.apk/!/", ENTRY = "!/assets/";

static std::unique_ptr<std::istream> OpenStreamInZip(std::string_view path)
{
    const std::size_t entry = path.find(ENTRY);
    if (std::optional<std::string> bytes =
            entry == path.npos ? std::nullopt : Pack::Read(path.substr(entry + ENTRY.size())))
        return std::make_unique<std::istringstream>(*std::move(bytes), std::ios::binary);
    Log::e("Can't Find File {0}", path);
    return nullptr;
}

std::unique_ptr<std::istream> FileStreams::OpenReadStream(std::string_view path)
{
    if (path.find(".apk/") != path.npos || path.find(".obb/") != path.npos)
        return OpenStreamInZip(path);
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) // a folder would open and only fail on reading
        return nullptr;
    auto file = std::make_unique<std::ifstream>(std::string(path), std::ios::binary);
    return *file ? std::move(file) : nullptr;
}

std::vector<std::string> FileStreams::GetFileInInner(std::string_view ending)
{
    std::vector<std::string> paths = Pack::List("", ending);
    for (std::string& path : paths)
        path = std::string(CONTENT).append(Pack::INSIDE).append(path);
    return paths;
}
} // namespace game
