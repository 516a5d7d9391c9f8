#include "engine/assets/Assets.h"

#include <algorithm>
#include <mutex>
#include <typeindex>

namespace engine {
namespace {
struct AheadState {
    std::mutex mutex;
    std::map<std::pair<std::string, std::type_index>, std::shared_ptr<void>> things;
    std::map<std::string, detail::Ahead::Make, std::less<>> kinds; // by file extension; complete before threads start
};

AheadState& TheAhead()
{
    static auto& state = *new AheadState;
    return state;
}
} // namespace

void detail::Ahead::Put(const std::string& path, const std::type_info& type, std::shared_ptr<void> thing)
{
    const std::lock_guard lock(TheAhead().mutex);
    TheAhead().things.insert_or_assign({path, type}, std::move(thing));
}

std::shared_ptr<void> detail::Ahead::Take(const std::string& path, const std::type_info& type)
{
    const std::lock_guard lock(TheAhead().mutex);
    const auto found = TheAhead().things.extract({path, type});
    return found ? std::move(found.mapped()) : nullptr;
}

void detail::Ahead::Forget(const std::string& path)
{
    const std::lock_guard lock(TheAhead().mutex);
    std::erase_if(TheAhead().things, [&path](const auto& thing) { return thing.first.first == path; });
}

void detail::Ahead::AddKind(std::string_view ending, Make make)
{
    const std::lock_guard lock(TheAhead().mutex);
    TheAhead().kinds[std::string(ending)] = make;
}

detail::Ahead::Make detail::Ahead::KindOf(std::string_view path)
{
    const std::lock_guard lock(TheAhead().mutex);
    const auto found = TheAhead().kinds.find(path.substr(std::min(path.rfind('.'), path.size())));
    return found == TheAhead().kinds.end() ? nullptr : found->second;
}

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
