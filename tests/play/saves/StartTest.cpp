#include <filesystem>

#include <gmock/gmock.h>

#include "engine/platform/Files.h"
#include "engine/scene/Frame.h"
#include "framework/data/FileMgr.h"
#include "framework/data/SaveFile.h"
#include "game/start/Start.h"
#include "game/tables/ItemTables.h"
#include "tests/TestWorld.h"

using namespace game;

TEST(StartTest, ReachesTheGameWithAllTables)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::RunUntil(&GameplayMgr::hasInstance, 1));
        EXPECT_TRUE(TDItemConfTable::Find(ItemTypeEnum::Coin));
        TestWorld::Run(0.1);
        EXPECT_FALSE(GameMgr::S().object().Find<StartProcessModule>());
    });
}

// Without a message, the game would seem to hang on the logo.
TEST(StartTest, StartErrorIsShownOnTheLogoScreen)
{
    TestWorld::Play([] { ASSERT_TRUE(TestWorld::Enter()); });
    TestWorld::Play([] {
        std::filesystem::remove(SaveFile::PathOf("WorldData"));
        std::filesystem::create_directories(SaveFile::PathOf("WorldData")); // reading a folder fails
        TestWorld::Expect("can't be read");
        TestWorld::Run(5);
        EXPECT_FALSE(GameplayMgr::hasInstance());
        EXPECT_THAT(TestWorld::Read("LogoPanel/m_Sea/m_ObjFailed/m_TxtDesc"), testing::HasSubstr("It's safe"));
        TestWorld::Show("start_failed");
        TestWorld::Click("LogoPanel/m_Sea/m_ObjFailed/m_BtnQuit");
        EXPECT_TRUE(engine::Frame::isQuitRequested());
    });
}

TEST(StartTest, DamagedTableDownloadFallsBackToPackedOne)
{
    TestWorld::Play([] { ASSERT_TRUE(TestWorld::Enter()); }); // the first start deletes downloads of older versions
    TestWorld::Play([] {
        engine::Files::Write(FilePath::persistentDataPath4Res() + "config/UpgradeConf.txt", "Id\nint\nId\n");
        TestWorld::Expect("UpgradeConf.txt.bad1");
        EXPECT_TRUE(TestWorld::Enter());
    });
}
