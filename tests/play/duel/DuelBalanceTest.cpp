#include <gtest/gtest.h>

#include "game/ads/AdsPlayMgr.h"
#include "game/duel/KorvinBattleMgr.h"
#include "game/ids/Define.h"
#include "game/tables/BattleTables.h"
#include "game/upgrades/MapEconomy.h"
#include "tests/TestWorld.h"
#include "tests/play/duel/DuelRecords.h"

using namespace game;

// The player has to open this many chests before the first duel.
TEST(DuelBalanceTest, SixChestsBeatTheFirstRival)
{
    constexpr int PLAYERS = 200, CHESTS = 6;
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        KorvinBattleMgr& duel = KorvinBattleMgr::S();
        int wins = 0;
        for (int player = 0; player < PLAYERS; ++player) {
            BattleInfoMgr::ResetAsNew();
            for (int chest = 0; chest < CHESTS && duel.OpenChest(); ++chest)
                duel.TakeEquipment();
            Duel fight(duel.playerAttr(), *TDBattleLevelConfTable::GetData(1));
            while (!fight.isOver())
                fight.TakeTurn();
            wins += fight.isWon();
        }
        EXPECT_GE(wins, PLAYERS * 9 / 10);
    });
}

// The players wear the best equipment that they find, upgrade their chests as soon as possible, and watch ads for more
// chests after a loss.
TEST(DuelBalanceTest, TwoThirdsOfTheEarlyDuelsAreWon)
{
    constexpr int PLAYERS = 60, STAGES = 20;
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        KorvinBattleMgr& duel = KorvinBattleMgr::S();
        AdsPlayMgr::S().SetNoAllAdsMode(true); // ad rewards are paid immediately
        const auto strength = [](const BattleEquipmentInfoRecorder& piece) { return piece.str + piece.sta / 4; };
        const auto openChests = [&] {
            while (duel.OpenChest()) {
                const BattleEquipmentInfoRecorder* const worn =
                    Battle().equipmentData.GetPartEquipment(duel.foundEquipment().partId);
                if (!worn || strength(duel.foundEquipment()) > strength(*worn))
                    duel.TakeEquipment();
                else
                    duel.DiscardEquipment();
                if (duel.StartChestUpgrade())
                    Chests().BoostUpgradeTime(7200);
            }
        };
        int fights = 0, wins = 0, mostDays = 0;
        for (int player = 0; player < PLAYERS; ++player) {
            BattleInfoMgr::ResetAsNew();
            for (int days = 1; Battle().battleLvl <= STAGES;) {
                const float progress = float(Battle().battleLvl) / (STAGES + 1); // the island progresses as well
                MapEconomy::S().AddMapExp(int(progress * Define::MAP_EXP_MAX[0]) - MapEconomy::S().curExp());
                openChests();
                const TDBattleLevelConf& level = *TDBattleLevelConfTable::GetData(Battle().battleLvl);
                Duel fight(duel.playerAttr(), level);
                while (!fight.isOver())
                    fight.TakeTurn();
                ++fights;
                wins += fight.isWon();
                duel.OnDuelOver(fight.isWon(), level);
                if (!fight.isWon() && !duel.WatchAdForChests()) {
                    Chests().chestSupplyLeft = BattleChestData::DAILY_SUPPLY;
                    mostDays = std::max(mostDays, ++days);
                }
            }
        }
        const double share = double(wins) / fights;
        EXPECT_GE(share, 0.55);
        EXPECT_LE(share, 0.75);
        EXPECT_LE(mostDays, 3);
    });
}
