#include <filesystem>

#include <gmock/gmock.h>

#include "engine/platform/Files.h"
#include "engine/scene/Frame.h"
#include "framework/data/AbstractTableModule.h"
#include "framework/data/FileMgr.h"
#include "framework/data/SaveFile.h"
#include "game/start/Start.h"
#include "game/tables/ItemTables.h"
#include "tests/TestWorld.h"

using namespace game;

TEST(StartTest, ReachesTheGameWithAllTables)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::RunUntil(&GameplayMgr::isThere, 1));
        EXPECT_TRUE(TDItemConfTable::Find(ItemTypeEnum::Coin));
        TestWorld::Run(0.1);
        EXPECT_FALSE(GameMgr::S().object().Find<StartProcessModule>());
    });
}

// Whoever sees only a logo for ever thinks that the game hangs.
TEST(StartTest, WhatKeepsTheGameFromStartingStandsOnTheLogo)
{
    struct Case {
        const char* name;
        void (*spoil)();
        const char *log, *text;
    };
    const Case cases[] = {
        {"table",
         [] { engine::Files::Write(FilePath::persistentDataPath4Res() + "config/UpgradeConf.txt", "Id\nint\nId\n"); },
         "config/UpgradeConf.txt has no rows", "Some of the game's files are missing"},
        {"save",
         [] {
             std::filesystem::remove_all(FilePath::persistentDataPath4Res());
             std::filesystem::remove(SaveFile::PathOf("WorldData"));
             std::filesystem::create_directories(SaveFile::PathOf("WorldData")); // whoever reads it gets an error
         },
         "can't be read", "It is untouched"},
    };
    TestWorld::Play([] { ASSERT_TRUE(TestWorld::Enter()); }); // a first start clears what an older game has fetched
    for (const Case& spoilt : cases)
        TestWorld::Play([&spoilt] {
            SCOPED_TRACE(spoilt.name);
            spoilt.spoil();
            TestWorld::Expect(spoilt.log);
            TestWorld::Run(5);
            EXPECT_FALSE(GameplayMgr::isThere());
            EXPECT_THAT(TestWorld::Read("LogoPanel/sea/m_ObjFailed/m_TxtDesc"), testing::HasSubstr(spoilt.text));
            TestWorld::Show(std::string("start_failed_") + spoilt.name);
            TestWorld::Click("LogoPanel/sea/m_ObjFailed/m_BtnQuit");
            EXPECT_TRUE(engine::Frame::isQuitRequested());
        });
}
