#include "tools/pack/Models.h"

#include <algorithm>

#include "engine/assets/Assets.h"
#include "engine/assets/ModelIndex.h"
#include "engine/assets/ModelReader.h"
#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"
#include "tools/pack/Shore.h"

using namespace engine;

namespace {
struct Source {
    std::string name, path, glb;
    std::unique_ptr<Model> model;
};

std::vector<Source> TakeSources(std::vector<PackEntry>& entries)
{
    std::vector<Source> sources;
    for (PackEntry& entry : entries)
        if (entry.path.ends_with(".glb")) {
            const std::size_t begin = entry.path.rfind('/') + 1;
            sources.push_back(
                {entry.path.substr(begin, entry.path.size() - begin - 4), entry.path, std::move(entry.bytes)});
        }
    std::erase_if(entries, [](const PackEntry& entry) { return entry.path.ends_with(".glb"); });
    return sources;
}

bool ReadAll(std::vector<Source>& sources)
{
    ThreadPool::ParallelFor(int(sources.size()), [&sources](int i) {
        Source& source = sources[std::size_t(i)];
        Guard(source.path, [&source] { source.model = std::make_unique<Model>(ReadModel(source.glb, source.name)); });
    });
    return std::ranges::all_of(sources, [](const Source& source) { return source.model != nullptr; });
}
} // namespace

bool PackModels(std::vector<PackEntry>& entries)
{
    std::vector<Source> sources = TakeSources(entries);
    if (sources.empty())
        return true;
    const bool areRead = ReadAll(sources);
    DeliverLog(); // from the other threads, to name the broken file
    if (!areRead)
        return false;
    std::vector<Model*> models;
    for (const Source& source : sources)
        models.push_back(source.model.get());
    FindShore(models);

    ModelIndex index;
    for (Source& source : sources) {
        if (!source.model->mesh->indices.empty())
            entries.push_back(
                {source.path.substr(0, source.path.size() - 4) + ".mesh", WriteMesh(*source.model->mesh)});
        std::map<std::string, Clip> clips = ReadClips(source.glb);
        for (auto& [name, clip] : clips) {
            const std::string whole = source.name == "clips" ? name : source.name + "/" + name;
            AddLoopsAndEvents(whole, clip);
            index.clips[detail::AssetKey(whole)] = std::move(clip);
        }
        source.model->mesh = nullptr;
        index.models[detail::AssetKey(source.name)] = std::move(*source.model);
    }
    entries.push_back({ModelIndex::FILE, index.Write()});
    return true;
}
