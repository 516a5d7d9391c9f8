#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/PackWriter.h"

namespace engine {
// Tells of a group of folders which things lie in which folder, and how new it is. A folder is a bundle: what belongs
// together and is replaced together.
struct AssetIndex {
    static constexpr std::string_view FILE = "asset_bindle_config.bin";

    struct Bundle {
        std::string name;               // "pictures/items"
        std::vector<std::string> needs; // bundles to be there first
        std::string digest;
        std::int64_t buildTime = 0; // ticks of a DateTime
        std::int32_t size = 0;      // bytes
        bool operator==(const Bundle&) const = default;
    };
    enum Kind : std::int16_t { BUNDLE, ASSET, SCENE };
    struct Entry {
        std::string name;        // lower case, without folder and ending; a bundle's whole
        std::int32_t bundle = 0; // its place in the list
        std::int16_t kind = ASSET;
        bool operator==(const Entry&) const = default;
    };

    std::string key; // "pictures"
    std::vector<Bundle> bundles;
    std::vector<Entry> entries;
    std::int64_t buildTime = 0;
    bool operator==(const AssetIndex&) const = default;

    // In the published binary format for object graphs (MS-NRBF). Only these three classes with just these members are
    // read; whatever else the bytes hold: none, after a log line.
    std::string Write() const;
    static std::optional<AssetIndex> Read(std::string_view bytes, std::string_view path);

    // "panels/home" belongs to "panels", "map/subres/area1/trees" to "map/subres/[area1]". The second is the group's
    // folder.
    static std::pair<std::string, std::string> GroupOf(std::string_view bundle);
};

// One index file for each group of what is going to be packed.
std::vector<PackEntry> IndexAll(const std::vector<PackEntry>& entries, std::int64_t buildTime);
} // namespace engine
