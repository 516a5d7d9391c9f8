#include "engine/assets/AssetIndex.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/assets/Assets.h"
#include "engine/assets/ObjectGraph.h"
#include "engine/base/Log.h"

namespace engine {
namespace {
bool isNone(const graph::Value& value) { return std::holds_alternative<std::monostate>(value); }
std::int64_t NumberAt(const graph::Node& node, std::size_t i) { return std::get<std::int64_t>(node.values.at(i)); }

AssetIndex::Bundle BundleFrom(graph::Reader& reader, const graph::Node& node)
{
    AssetIndex::Bundle bundle{reader.TextAt(node.values.at(0)),
                              {},
                              reader.TextAt(node.values.at(2)),
                              NumberAt(node, 3),
                              std::int32_t(NumberAt(node, 4))};
    if (!isNone(node.values.at(1)))
        for (const graph::Value& name : reader.At(node.values.at(1), -1).values)
            bundle.needs.push_back(reader.TextAt(name));
    return bundle;
}
} // namespace

std::string AssetIndex::Write() const
{
    using namespace graph;
    Writer to;
    const std::int32_t root = to.NewId(), bundleList = to.NewId(), entryList = to.NewId();
    to.Byte(HEADER);
    for (const std::int32_t number : {root, -1, 1, 0})
        to.Number(number);
    to.Byte(LIBRARY);
    to.Number(LIBRARY_ID);
    to.Text("Tidewood");
    to.Begin(0, root);
    to.TextRecord(key);
    to.Reference(bundleList);
    to.Reference(entryList);
    to.Number(buildTime);

    // Lists of texts can't be nested in other records, so they are written last.
    std::vector<std::pair<std::int32_t, const std::vector<std::string>*>> lists;
    to.BeginArray(bundleList, bundles.size(), CLASSES[0].members[1].of);
    for (const Bundle& bundle : bundles) {
        to.Begin(1, to.NewId());
        to.TextRecord(bundle.name);
        if (bundle.needs.empty())
            to.Byte(NONE);
        else
            to.Reference(lists.emplace_back(to.NewId(), &bundle.needs).first);
        to.TextRecord(bundle.digest);
        to.Number(bundle.buildTime);
        to.Number(bundle.size);
    }
    to.BeginArray(entryList, entries.size(), CLASSES[0].members[2].of);
    for (const Entry& entry : entries) {
        to.Begin(2, to.NewId());
        to.TextRecord(entry.name);
        to.Number(entry.bundle);
        to.Number(entry.kind);
    }
    for (const auto& [id, names] : lists) {
        to.Byte(TEXTS);
        to.Number(id);
        to.Number(std::int32_t(names->size()));
        for (const std::string& name : *names)
            to.TextRecord(name);
    }
    to.Byte(END);
    return std::move(to.bytes);
}

std::optional<AssetIndex> AssetIndex::Read(std::string_view bytes, std::string_view path)
{
    try {
        graph::Reader reader(bytes);
        const graph::Node& root = reader.root();
        AssetIndex index{reader.TextAt(root.values.at(0)), {}, {}, NumberAt(root, 3)};
        if (!isNone(root.values.at(1)))
            for (const graph::Value& bundle : reader.At(root.values.at(1), -1).values)
                index.bundles.push_back(BundleFrom(reader, reader.At(bundle, 1)));
        if (!isNone(root.values.at(2)))
            for (const graph::Value& value : reader.At(root.values.at(2), -1).values) {
                const graph::Node& entry = reader.At(value, 2);
                index.entries.push_back({reader.TextAt(entry.values.at(0)), std::int32_t(NumberAt(entry, 1)),
                                         std::int16_t(NumberAt(entry, 2))});
                if (index.entries.back().bundle < 0 || std::size_t(index.entries.back().bundle) >= index.bundles.size())
                    graph::Fail("an entry refers to a missing bundle");
            }
        return index;
    } catch (const std::exception& error) {
        WriteLog(LogKind::Error, "Failed Deserialize AssetDataTable:" + std::string(path) + ": " + error.what());
        return std::nullopt;
    }
}

std::pair<std::string, std::string> AssetIndex::GroupOf(std::string_view bundle)
{
    for (const std::string_view special : {"i18res/", "subres/"}) {
        const std::size_t start = bundle.find(special);
        if (start == std::string_view::npos)
            continue;
        const std::string outer(bundle.substr(0, start + special.size()));
        const std::string inner(bundle.substr(outer.size(), bundle.find('/', outer.size()) - outer.size()));
        if (!inner.empty())
            return {outer + "[" + inner + "]", outer + inner};
    }
    const std::string first(bundle.substr(0, bundle.find('/')));
    return {first, first};
}

static std::string DigestOf(const std::vector<const PackEntry*>& files) // of names and contents
{
    std::uint64_t sum = 14695981039346656037u;
    for (const PackEntry* file : files)
        for (const std::string* text : {&file->path, &file->bytes})
            for (const char c : *text)
                sum = (sum ^ std::uint8_t(c)) * 1099511628211u;
    char hex[17];
    std::snprintf(hex, sizeof hex, "%016llx", static_cast<unsigned long long>(sum));
    return hex;
}

static void AddBundle(AssetIndex& index, const std::string& name, const std::vector<const PackEntry*>& files,
                      std::set<std::string>& known)
{
    const auto place = std::int32_t(index.bundles.size());
    AssetIndex::Bundle& bundle =
        index.bundles.emplace_back(AssetIndex::Bundle{name, {}, DigestOf(files), index.buildTime});
    for (const PackEntry* file : files) {
        bundle.size += std::int32_t(file->bytes.size());
        std::string asset = file->path.substr(name.size() + 1);
        asset.resize(std::min(asset.find('.'), asset.size()));
        asset = detail::AssetKey(asset);
        const bool isScene = name == "world" && file->path.ends_with(".json");
        if (known.insert(asset).second) // a model and its picture may share a name: the first one counts
            index.entries.push_back({asset, place, isScene ? AssetIndex::SCENE : AssetIndex::ASSET});
    }
    index.entries.push_back({name, place, AssetIndex::BUNDLE});
}

std::vector<PackEntry> IndexAll(const std::vector<PackEntry>& entries, std::int64_t buildTime)
{
    std::map<std::string, std::vector<const PackEntry*>> bundles;
    for (const PackEntry& entry : entries)
        if (const std::size_t slash = entry.path.rfind('/'); slash != std::string::npos)
            bundles[entry.path.substr(0, slash)].push_back(&entry);
    std::map<std::string, AssetIndex> groups; // by folder
    std::set<std::string> known;
    for (const auto& [name, files] : bundles) {
        const auto [key, folder] = AssetIndex::GroupOf(name);
        AssetIndex& index = groups[folder];
        index.key = key;
        index.buildTime = buildTime;
        AddBundle(index, name, files, known);
    }
    std::vector<PackEntry> files;
    for (const auto& [folder, index] : groups)
        files.push_back({folder + "/" + std::string(AssetIndex::FILE), index.Write()});
    return files;
}
} // namespace engine
