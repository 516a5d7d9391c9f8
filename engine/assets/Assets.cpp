#include "engine/assets/Assets.h"

#include <algorithm>
#include <mutex>
#include <typeindex>

#include "engine/base/Numbers.h"

namespace engine {
namespace {
struct PreloadedState {
    std::mutex mutex;
    std::map<std::pair<std::string, std::type_index>, std::shared_ptr<void>> assets;
    // By file extension; complete before threads start.
    std::map<std::string, detail::Preloaded::Make, std::less<>> kinds;
};

PreloadedState& allPreloaded()
{
    static auto& state = *new PreloadedState;
    return state;
}
} // namespace

void detail::Preloaded::Put(const std::string& path, const std::type_info& type, std::shared_ptr<void> asset)
{
    const std::lock_guard lock(allPreloaded().mutex);
    allPreloaded().assets.insert_or_assign({path, type}, std::move(asset));
}

std::shared_ptr<void> detail::Preloaded::Take(const std::string& path, const std::type_info& type)
{
    const std::lock_guard lock(allPreloaded().mutex);
    const auto found = allPreloaded().assets.extract({path, type});
    return found ? std::move(found.mapped()) : nullptr;
}

void detail::Preloaded::Forget(const std::string& path)
{
    const std::lock_guard lock(allPreloaded().mutex);
    std::erase_if(allPreloaded().assets, [&path](const auto& entry) { return entry.first.first == path; });
}

void detail::Preloaded::AddKind(std::string_view ending, Make make)
{
    const std::lock_guard lock(allPreloaded().mutex);
    allPreloaded().kinds[std::string(ending)] = make;
}

detail::Preloaded::Make detail::Preloaded::KindOf(std::string_view path)
{
    const std::lock_guard lock(allPreloaded().mutex);
    const auto found = allPreloaded().kinds.find(path.substr(std::min(path.rfind('.'), path.size())));
    return found == allPreloaded().kinds.end() ? nullptr : found->second;
}

std::string detail::AssetKey(std::string_view name) { return LowerCase(name); }

void detail::LogMissingAsset(std::string_view name, std::string_view kind)
{
    WriteLog(LogKind::Warning, "there is no " + std::string(kind) + " called \"" + std::string(name) + "\"");
}

std::optional<AssetFile> detail::ReadAsset(std::string_view name, std::string_view ending, std::string_view kind)
{
    AssetFile file{std::string(name), Pack::Find(name, ending), {}};
    if (file.path.empty()) {
        LogMissingAsset(name, kind);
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
