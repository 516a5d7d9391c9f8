#include <algorithm>
#include <thread>

#include <gtest/gtest.h>

#include "engine/platform/Files.h"
#include "engine/platform/Web.h"
#include "framework/core/AppConfig.h"
#include "game/tables/LevelTables.h"
#include "services/ads/AdsMgr.h"
#include "services/sdk/RemoteConfigMgr.h"
#include "services/sdk/RemoteConfigTable.h"
#include "tests/TestWorld.h"
#include "tests/services/TableServer.h"

using namespace game;

namespace {
constexpr const char* PRICES = "ItemPriceConf";
constexpr double HOURS = 3600;

float SecondPrice() { return TDItemPriceConfTable::dataList()[1]->costVal; }

std::string WithSecondPrice(const std::string& price)
{
    std::string text = engine::Files::Read(std::string("content/config/") + PRICES + ".txt").value();
    const std::string row = "\n2\t100011\t1\t";
    const std::size_t begin = text.find(row) + row.size();
    return text.replace(begin, text.find('\t', begin) - begin, price);
}

// A server with valid signatures and several with invalid ones. Each session creates its own, since server threads
// don't survive a fork.
struct Servers {
    TableServer valid, older, changed, truncated, swapped;
    TableServerConfig validConfig, olderConfig;
    std::vector<TableServerConfig> invalidConfigs;

    Servers()
    {
        valid.Sign(PRICES, WithSecondPrice("777"), 8);
        older.Sign(PRICES, WithSecondPrice("1"), 7);
        changed.Sign(PRICES, WithSecondPrice("888"));
        changed.files[PRICES] = WithSecondPrice("1");
        truncated.Sign(PRICES, WithSecondPrice("888"));
        truncated.files[PRICES].resize(truncated.files[PRICES].size() / 2);
        swapped.Sign("ShopConf", WithSecondPrice("1"));
        swapped.files[PRICES] = swapped.files["ShopConf"];
        swapped.files["signatures"].replace(0, std::string("ShopConf").size(), PRICES);
        validConfig = valid.Begin({PRICES});
        olderConfig = older.Begin({PRICES});
        invalidConfigs = {changed.Begin({PRICES}),
                          truncated.Begin({PRICES}),
                          swapped.Begin({PRICES}),
                          {"http://127.0.0.1:1", validConfig.publicKey, {PRICES}}};
    }
};

// Runs until all downloads have finished or failed.
void Fetch(const TableServerConfig& server)
{
    AppConfig::S().m_IsResUpdateActive = true;
    engine::Web::SetOffline(false);
    engine::Web::AllowLocal(true);
    Object owner;
    bool isOver = false;
    RemoteConfigMgr::S().StartChecker({&owner, [&isOver] { isOver = true; }}, server);
    const auto isOverSoon = [&isOver] {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return isOver;
    };
    EXPECT_TRUE(TestWorld::RunUntil(isOverSoon, 60));
}
} // namespace

TEST(RemoteConfigTest, NewPriceAppliesFromNextStartAndForgedOneNever)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        Servers servers;
        const float packed = SecondPrice();
        for (const TableServerConfig& server : servers.invalidConfigs)
            Fetch(server);
        Fetch(servers.validConfig);
        EXPECT_EQ(servers.valid.requests(), 2) << "one request for the signatures and one for the table";
        EXPECT_EQ(SecondPrice(), packed) << "must not apply before the next start";
    });
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        Servers servers;
        EXPECT_EQ(SecondPrice(), 777);
        Fetch(servers.validConfig);
        EXPECT_EQ(servers.valid.requests(), 0) << "the next check isn't due yet";
    });
    TestWorld::Play(
        [] {
            ASSERT_TRUE(TestWorld::Enter());
            Servers servers;
            for (const TableServerConfig& server : servers.invalidConfigs)
                Fetch(server);
            Fetch(servers.olderConfig);
            EXPECT_EQ(servers.older.requests(), 1) << "must not download a table that is older";
        },
        4 * HOURS);
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        EXPECT_EQ(SecondPrice(), 777) << "the valid table should be kept";
        const std::string path = engine::Files::dataFolder() + "/Res/config/" + PRICES + ".txt";
        std::string text = engine::Files::Read(path).value();
        engine::Files::Write(path, text.replace(text.find("777"), 1, "9"));
        TestWorld::Expect("is damaged and was kept");
        Servers servers;
        Fetch(servers.olderConfig);
    });
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        EXPECT_LT(SecondPrice(), 777) << "should fall back to the packed table";
    });
}

// Ads are already loaded by then. The new settings add a better one and allow more of them to be kept ready.
TEST(RemoteConfigTest, NewServiceSettingsApplyImmediately)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        const auto packed = [](const std::string& table) {
            return engine::Files::Read("content/config/" + table + ".txt").value();
        };
        const AdInterface& rewards = *AdsMgr::S().GetAdInterface("Reward0");
        const auto countLoaded = [&rewards] {
            return std::ranges::count_if(rewards.GetHandlerList(), &AdHandler::isAdReady,
                                         &std::unique_ptr<AdHandler>::operator*);
        };
        ASSERT_TRUE(TestWorld::RunUntil([&] { return countLoaded() == 1; }, 10));
        TableServer server;
        const std::string table = packed("remote_config"), row = "ad_max_loaded_count\t";
        server.Sign("remote_config", Format("{0}{1}2{2}", table.substr(0, table.find(row)), row,
                                            table.substr(table.find('\n', table.find(row)))));
        server.Sign("ad_config", packed("ad_config") + "Better\t2\tReward0\tpelvane\t200\t\t0\t\t0\t0\tbetter\t\n");
        RemoteConfigMgr::S().AddExtendConfig("ad_config");
        Fetch(server.Begin({"remote_config"}));
        EXPECT_TRUE(TestWorld::RunUntil([&] { return countLoaded() == 2; }, 15));
    });
}
