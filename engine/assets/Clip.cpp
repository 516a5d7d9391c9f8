#include "engine/assets/Clip.h"

#include "engine/assets/ModelIndex.h"
#include "engine/assets/ModelReader.h"

namespace engine {
std::vector<ClipEvent> Clip::events() const
{
    std::vector<ClipEvent> events;
    for (const float time : eventTimes)
        events.push_back({time, nullptr});
    return events;
}

// "Machine_Iron2/Clip" is stored in its model's file, "walk" in clips.glb.
std::unique_ptr<Clip> AssetKind<Clip>::Load(std::string_view name)
{
    const ModelIndex& index = ModelIndex::Get();
    if (const auto found = index.clips.find(detail::AssetKey(name)); found != index.clips.end())
        return std::make_unique<Clip>(found->second);
    const std::size_t cut = name.rfind('/');
    const std::string_view file = cut == std::string_view::npos ? "clips" : name.substr(0, cut);
    const std::string path = Pack::Find(file, ".glb");
    std::unique_ptr<Clip> clip;
    Guard("reading \"" + path + "\"", [&] {
        if (path.empty())
            return;
        std::map<std::string, Clip> clips = ReadClips(Pack::Read(path).value_or(""));
        const auto found = clips.find(std::string(name.substr(cut + 1)));
        if (found == clips.end())
            return;
        clip = std::make_unique<Clip>(std::move(found->second));
        AddLoopsAndEvents(name, *clip);
    });
    return clip;
}
} // namespace engine
