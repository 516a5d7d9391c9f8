#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/PackWriter.h"

namespace engine {
// Lists the assets in a group of folders, and how new they are. Each folder is a bundle, whose files belong together
// and are replaced together.
struct AssetIndex {
    static constexpr std::string_view FILE = "asset_bindle_config.bin";

    struct Bundle {
        std::string name;               // "pictures/items"
        std::vector<std::string> needs; // bundles to load first
        std::string digest;
        std::int64_t buildTime = 0; // ticks of a DateTime
        std::int32_t size = 0;      // bytes
        bool operator==(const Bundle&) const = default;
    };
    enum Kind : std::int16_t { BUNDLE, ASSET, SCENE };
    struct Entry {
        std::string name;        // lower case, without folder and extension; for a bundle its whole name
        std::int32_t bundle = 0; // index in `bundles`
        std::int16_t kind = ASSET;
        bool operator==(const Entry&) const = default;
    };

    std::string key; // "pictures"
    std::vector<Bundle> bundles;
    std::vector<Entry> entries;
    std::int64_t buildTime = 0;
    bool operator==(const AssetIndex&) const = default;

    // Uses the published binary format for object graphs (MS-NRBF). Only these three classes with exactly these members
    // can be read. Read logs anything else and returns nullopt.
    std::string Write() const;
    static std::optional<AssetIndex> Read(std::string_view bytes, std::string_view path);

    // Returns the key and the folder of a bundle's group. "panels/home" belongs to "panels", "map/subres/area1/trees"
    // to "map/subres/[area1]".
    static std::pair<std::string, std::string> GroupOf(std::string_view bundle);
};

// Creates an index file for each group of the files to be packed.
std::vector<PackEntry> IndexAll(const std::vector<PackEntry>& entries, std::int64_t buildTime);
} // namespace engine
