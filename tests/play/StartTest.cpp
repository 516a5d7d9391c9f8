#include <gtest/gtest.h>

#include "engine/platform/Files.h"
#include "framework/data/AbstractTableModule.h"
#include "framework/data/FileMgr.h"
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
        EXPECT_FALSE(GameMgr::S().GetCom<StartProcessModule>());
    });
}

TEST(StartTest, EndsBeforeAnySaveIsOpenedWhenATableIsEmpty)
{
    TestWorld::Play([] {
        engine::Files::Write(FilePath::persistentDataPath4Res() + "config/UpgradeConf.txt", "Id\nint\nId\n");
        TestWorld::Expect("config/UpgradeConf.txt has no rows");
        TestWorld::Run(5);
        EXPECT_FALSE(GameplayMgr::isThere());
    });
}
