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
struct Publishers {
    TableServer honest, older, forger, cutter, swapper;
    TableServerConfig good, stale;
    std::vector<TableServerConfig> bad;

    Publishers()
    {
        honest.Sign(PRICES, WithSecondPrice("777"), 8);
        older.Sign(PRICES, WithSecondPrice("1"), 7);
        forger.Sign(PRICES, WithSecondPrice("888"));
        forger.files[PRICES] = WithSecondPrice("1");
        cutter.Sign(PRICES, WithSecondPrice("888"));
        cutter.files[PRICES].resize(cutter.files[PRICES].size() / 2);
        swapper.Sign("ShopConf", WithSecondPrice("1"));
        swapper.files[PRICES] = swapper.files["ShopConf"];
        swapper.files["signatures"].replace(0, std::string("ShopConf").size(), PRICES);
        good = honest.Begin({PRICES});
        stale = older.Begin({PRICES});
        bad = {forger.Begin({PRICES}),
               cutter.Begin({PRICES}),
               swapper.Begin({PRICES}),
               {"http://127.0.0.1:1", good.publicKey, {PRICES}}};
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
        Publishers publishers;
        const float packed = SecondPrice();
        for (const TableServerConfig& server : publishers.bad)
            Fetch(server);
        Fetch(publishers.good);
        EXPECT_EQ(publishers.honest.requests(), 2) << "one request for the signatures and one for the table";
        EXPECT_EQ(SecondPrice(), packed) << "must not apply before the next start";
    });
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        Publishers publishers;
        EXPECT_EQ(SecondPrice(), 777);
        Fetch(publishers.good);
        EXPECT_EQ(publishers.honest.requests(), 0) << "the next check isn't due yet";
    });
    TestWorld::Play(
        [] {
            ASSERT_TRUE(TestWorld::Enter());
            Publishers publishers;
            for (const TableServerConfig& server : publishers.bad)
                Fetch(server);
            Fetch(publishers.stale);
            EXPECT_EQ(publishers.older.requests(), 1) << "must not download a table that is older";
        },
        4 * HOURS);
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        EXPECT_EQ(SecondPrice(), 777) << "the valid table should be kept";
        const std::string path = engine::Files::dataFolder() + "/Res/config/" + PRICES + ".txt";
        std::string text = engine::Files::Read(path).value();
        engine::Files::Write(path, text.replace(text.find("777"), 1, "9"));
        TestWorld::Expect("is damaged and was kept");
        Publishers publishers;
        Fetch(publishers.stale);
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
        const std::string tuned = packed("remote_config"), most = "ad_max_loaded_count\t";
        server.Sign("remote_config", Format("{0}{1}2{2}", tuned.substr(0, tuned.find(most)), most,
                                            tuned.substr(tuned.find('\n', tuned.find(most)))));
        server.Sign("ad_config", packed("ad_config") + "Better\t2\tReward0\tpelvane\t200\t\t0\t\t0\t0\tbetter\t\n");
        RemoteConfigMgr::S().AddExtendConfig("ad_config");
        Fetch(server.Begin({"remote_config"}));
        EXPECT_TRUE(TestWorld::RunUntil([&] { return countLoaded() == 2; }, 15));
    });
}
