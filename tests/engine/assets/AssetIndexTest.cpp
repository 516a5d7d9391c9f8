/*
 * Checks that an asset index survives being written and read, that damaged bytes are refused with
 * a log line each, and that paths are sorted into the right groups. A small sample index serves as
 * the intact input for the first two.
 */
#include "engine/assets/AssetIndex.h"

#include <random>

#include <gmock/gmock.h>

#include "engine/base/Log.h"

using testing::ElementsAre, testing::Pair;

namespace engine {
namespace {
// The second value of an entry is a position in the list of bundles above it. The huge and the
// negative number make sure that neither width nor sign is lost in the bytes.
AssetIndex Sample()
{
    return {"pictures",
            {{"pictures/items", {"pictures", "fonts"}, "abc", 12, 3}, {"pictures", {}, "", 1LL << 60, -4}},
            {{"pictures/items", 0, AssetIndex::BUNDLE},
             {"icon_coin", 0, AssetIndex::ASSET},
             {"world", 1, AssetIndex::SCENE}},
            638'000'000'000'000'000};
}

TEST(AssetIndex, RoundTripsThroughBytes)
{
    const std::string bytes = Sample().Write();
    EXPECT_EQ(AssetIndex::Read(bytes, "sample"), Sample());
    EXPECT_EQ(AssetIndex::Read(AssetIndex().Write(), "empty"), AssetIndex());
    // The published header: record, root, header, version 1.0.
    EXPECT_EQ(bytes.substr(0, 17), std::string("\0\2\0\0\0\377\377\377\377\1\0\0\0\0\0\0\0", 17));
}

// Any damaged input either still reads as an index or logs exactly one line.
TEST(AssetIndex, RejectsDamagedData)
{
    int complaints = 0;
    const int listener = AddLogListener([](void* count, const LogEntry&) { ++*static_cast<int*>(count); }, &complaints);
    const std::string intact = Sample().Write();
    // The fixed seed repeats the same damage in each run.
    std::mt19937 random(3);
    int refused = 0;
    for (std::size_t length = 0; length < intact.size(); ++length)
        refused += !AssetIndex::Read(std::string_view(intact).substr(0, length), "cut");
    EXPECT_EQ(refused, int(intact.size()));
    for (int i = 0; i < 3000; ++i) {
        std::string bytes = intact;
        // Makes one to four changes. Some leave a readable index, for example within a name, so
        // only the number of log lines is compared with the refusals.
        for (int changes = 1 + i % 4; changes > 0; --changes)
            bytes[random() % bytes.size()] = char(i % 2 ? random() : 0x7F);
        refused += !AssetIndex::Read(bytes, "changed");
    }
    EXPECT_EQ(complaints, refused);
    // The listener holds a pointer to a local variable and must go before it does.
    RemoveLogListener(listener);
}

TEST(AssetIndex, GroupsFoldersAndListsTheirContents)
{
    // Yields the group's name and its folder. Languages and subres areas form groups of their own,
    // marked by brackets in the name.
    EXPECT_THAT(AssetIndex::GroupOf("panels/home"), Pair("panels", "panels"));
    EXPECT_THAT(AssetIndex::GroupOf("logo"), Pair("logo", "logo"));
    EXPECT_THAT(AssetIndex::GroupOf("ui/i18res/cn/panel"), Pair("ui/i18res/[cn]", "ui/i18res/cn"));
    EXPECT_THAT(AssetIndex::GroupOf("map/subres/area1/trees"), Pair("map/subres/[area1]", "map/subres/area1"));

    const auto files =
        IndexAll({{"world/World.json", "{}"}, {"ui/Dialog.json", "{}"}, {"ui/i18res/cn/Logo.png", "png"}}, 5);
    ASSERT_EQ(files.size(), 3u);
    const auto world = AssetIndex::Read(files[2].bytes, files[2].path);
    ASSERT_TRUE(world);
    EXPECT_EQ(files[2].path, "world/asset_bindle_config.bin");
    EXPECT_THAT(world->entries, ElementsAre(AssetIndex::Entry{"world", 0, AssetIndex::SCENE},
                                            AssetIndex::Entry{"world", 0, AssetIndex::BUNDLE}));
}
} // namespace
} // namespace engine
