// Power that goes at any moment of a save, and saves that travel.
#include <filesystem>

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/syscall.h>
#include <unistd.h>

#include "engine/base/Json.h"
#include "engine/platform/Files.h"
#include "engine/platform/Settings.h"
#include "framework/data/AutoSaveMgr.h"
#include "framework/data/SaveFile.h"
#include "framework/ui/UIMgr.h"
#include "game/adverts/AdsPlayMgr.h"
#include "game/ids/panels/Duel.h"
#include "game/records/BattleInfoMgr.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/screens/Progress.h"
#include "game/shop/IapRewardMgr.h"
#include "game/shop/PurchaseMgr.h"
#include "game/start/Start.h"
#include "tests/play/Island.h"

using namespace game;
namespace fs = std::filesystem;

// While it is set, the saves are copied there before each change of a name and each sync: what a disk holds whose power
// goes then. Of a file that isn't synced yet only half has arrived.
static std::string s_cuts;

static void NoteCut(int unsynced = -1)
{
    if (s_cuts.empty())
        return;
    const std::string cuts = std::exchange(s_cuts, "");
    const std::string copy = cuts + std::to_string(std::distance(fs::directory_iterator(cuts), {}));
    fs::create_directories(copy);
    fs::copy(engine::Files::dataFolder() + "/cache", copy + "/cache", fs::copy_options::recursive);
    if (unsynced >= 0) {
        const fs::path file = fs::read_symlink("/proc/self/fd/" + std::to_string(unsynced));
        if (const fs::path half = fs::path(copy) / "cache" / file.filename(); fs::exists(half))
            fs::resize_file(half, fs::file_size(half) / 2);
    }
    s_cuts = cuts;
}

extern "C" {
int fsync(int file)
{
    NoteCut(file);
    return int(syscall(SYS_fsync, file));
}
int rename(const char* from, const char* to) noexcept
{
    NoteCut();
    return int(syscall(SYS_renameat2, AT_FDCWD, from, AT_FDCWD, to, 0));
}
int unlink(const char* path) noexcept
{
    NoteCut();
    return int(syscall(SYS_unlinkat, AT_FDCWD, path, 0));
}
}

template <class T> static T Saved()
{
    T document;
    engine::ReadJson(SaveFile::Read(SaveFile::PathOf(engine::ClassName<T>())).value_or(""), document);
    return document;
}

TEST(PowerCutTest, NoMomentOfAPurchaseTakesThePriceAndKeepsTheGoods)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        Give(500, ItemTypeEnum::Gem);
        const auto saved = [] {
            std::int64_t gems = 0;
            for (const PackItemData& pack : Saved<WorldData>().packData.lstPackItem)
                for (const StackableItemData& item : pack.lstStackItems)
                    gems += item.propType == ItemTypeEnum::Gem ? item.stackCount : 0;
            return std::pair(gems, Saved<BattleData>().chestData.chestCount);
        };
        ASSERT_TRUE(AutoSaveMgr::S().SaveNow());
        const auto before = saved();
        EXPECT_EQ(before.first, 500);
        UIMgr::S().OpenPanel(Panels::BattleGetChestPanel);
        TestWorld::Run(1);
        TestWorld::Click("BattleGetChestPanel/m_Bg/gems/button");
        const std::string folder = engine::Files::dataFolder();
        fs::create_directories(folder + "/cuts");
        s_cuts = folder + "/cuts/";
        ASSERT_TRUE(AutoSaveMgr::S().SaveNow());
        s_cuts.clear();
        const auto after = saved();
        EXPECT_LT(after.first, before.first);
        EXPECT_GT(after.second, before.second);
        int old = 0, young = 0;
        for (const auto& cut : fs::directory_iterator(folder + "/cuts")) {
            SCOPED_TRACE(cut.path());
            engine::Files::SetDataFolder(cut.path());
            SaveFile::FinishWriting();
            const auto found = saved();
            EXPECT_TRUE(found == before || found == after) << found.first << " gems, " << found.second << " chests";
            (found == before ? old : young) += 1;
        }
        engine::Files::SetDataFolder(folder);
        EXPECT_GT(old, 2);
        EXPECT_GT(young, 4);
    });
}

// What he has, in words.
static std::string Possessions()
{
    std::string all = Format("{0} coins, {1} gems, {2} tickets, {3} managers, {4} bags, level {5}",
                             Owned(ItemTypeEnum::Coin), Owned(ItemTypeEnum::Gem), Owned(ItemTypeEnum::AdTicket),
                             int(WorldInfoMgr::data().employeeData.lstMgrData.size()),
                             int(PlayerInfoMgr::data().bonusData.giftBags.size()), PlayerInfoMgr::data().gameLevel);
    for (const char* product : {"1001", "1004", "1006", "1007", "1011", "1012", "2001"})
        all += PurchaseMgr::S().IsItemReceipt(product) ? std::string(", has ") + product : "";
    all += PlayerInfoMgr::isMember() ? ", a member" : "";
    all += AdsPlayMgr::S().isNoAdsInterMode() ? ", undisturbed" : "";
    return all + (AdsPlayMgr::S().isNoAllAdsMode() ? ", without adverts" : "");
}

TEST(PowerCutTest, ACarriedSaveBringsEveryPurchaseAlong)
{
    const fs::path home = testing::TempDir() + "carried";
    const auto leave = [home] { // what is given away, and what he had
        ASSERT_TRUE(TestWorld::Enter());
        AdsPlayMgr::S().SetNoAdsInterMode(false); // the test's own
        PlayerInfoMgr::data().gameLevel = 4;
        PublisherSdk& store = PublisherSdk::S();
        for (const char* product : {"1001", "1004", "1006", "1007", "1011", "1012"})
            store.onPayment(PaymentEvent::PaymentSUCCESS, {std::string("order ") + product, product});
        PurchaseMgr::S().DoPurchase("2001");
        TestWorld::Run(0.5);
        TestWorld::Click("StorePanel/m_Bg/m_BtnBuy");
        IapRewardMgr::S().GetReward("3002", true, false); // for gems
        IapRewardMgr::S().GetReward("4001", true, false);
        TestWorld::Run(2);
        Progress::Give();
        engine::Files::Write(home / "possessions", Possessions());
    };
    for (const bool skipsTutorial : {false, true}) {
        SCOPED_TRACE(skipsTutorial);
        fs::remove_all(home);
        setenv("HOME", home.c_str(), 1);
        TestWorld::Play(leave);
        TestWorld::Play([&] {
            const fs::path folder = engine::Files::dataFolder(); // nothing has been read yet: it is another device's
            fs::remove_all(folder / "cache");
            engine::Settings::DeleteAll();
            for (const auto& given : fs::directory_iterator(home / "Downloads"))
                fs::copy(given, folder / "arrived.tidewood"); // as soon as somebody has opened it there
            StartProcessModule::skipsTutorial = skipsTutorial;
            ASSERT_TRUE(TestWorld::Enter());
            EXPECT_EQ(Possessions(), engine::Files::Read(home / "possessions"));
        });
    }
}
