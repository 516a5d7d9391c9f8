#include <gtest/gtest.h>

#include "framework/ui/UIMgr.h"
#include "game/core/FarmMgr.h"
#include "game/core/UIID.h"
#include "game/guidance/GuideMgr.h"
#include "tests/TestWorld.h"

using namespace game;

TEST(GuideTest, ANewPlayerIsLedThroughHisFirstHour)
{
    TestWorld::PlayTutorial([] {
        ASSERT_TRUE(TestWorld::Enter());
        TestWorld::Run(1);
        TestWorld::Show("g00");
        TestWorld::Click("GuideTalkPanel/m_TranTalk/m_BtnOK");
        TestWorld::Run(1);
        TestWorld::Show("g01");
    });
}
