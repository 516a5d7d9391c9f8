#include "engine/assets/Assets.h"

#include <algorithm>

namespace engine {
std::string detail::AssetKey(std::string_view name)
{
    std::string key(name);
    std::ranges::transform(key, key.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    return key;
}

void detail::WriteMissingAsset(std::string_view name, std::string_view kind)
{
    WriteLog(LogKind::Warning, "there is no " + std::string(kind) + " called \"" + std::string(name) + "\"");
}

std::optional<AssetFile> detail::ReadAsset(std::string_view name, std::string_view ending, std::string_view kind)
{
    AssetFile file{std::string(name), Pack::Find(name, ending), {}};
    if (file.path.empty()) {
        WriteMissingAsset(name, kind);
        return std::nullopt;
    }
    std::optional<std::string> bytes = Pack::Read(file.path);
    if (!bytes) {
        WriteLog(LogKind::Error, "\"" + file.path + "\" can't be read");
        return std::nullopt;
    }
    file.bytes = std::move(*bytes);
    return file;
}
} // namespace engine
