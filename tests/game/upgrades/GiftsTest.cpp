#include <algorithm>

#include <gtest/gtest.h>

#include "game/upgrades/Gifts.h"

using namespace game;

namespace {
constexpr int LEVEL_AD_FACTOR = 5;

// The payout of each kind of ad, in minutes of the player's income.
std::vector<double> WorthOfAds(const Gifts& gifts)
{
    std::vector<double> coins{double(LEVEL_AD_FACTOR * gifts.levelReward()), double(gifts.upgradeBonus(gifts.topPrice)),
                              double(gifts.upgradeBonus(1000 * gifts.wage)),
                              double(gifts.doubled(gifts.offlineReward(60), 60))};
    for (const int rate : Gifts::BOX_RATES)
        coins.push_back(double(rate * gifts.boxReward()));
    for (double& each : coins)
        each /= double(gifts.wage);
    return coins;
}
} // namespace

TEST(Gifts, AdPaysOneToFourMinutesOfIncome)
{
    for (const std::int64_t wage : {50, 400, 20'000, 3'000'000})
        for (const std::int64_t topPrice : {2, 14, 90, 2000}) {
            const Gifts gifts{.topPrice = topPrice, .wage = wage, .earned = 10 * wage, .owned = wage};
            for (const double minutes : WorthOfAds(gifts))
                EXPECT_TRUE(minutes > 0.95 && minutes <= 4)
                    << minutes << " minutes with an income of " << wage << " and a top price of " << topPrice;
        }
}

TEST(Gifts, OfflineIncomeIsProportionalToTime)
{
    const Gifts gifts{.topPrice = 2, .wage = 1000};
    EXPECT_GE(gifts.offlineReward(180), 10 * gifts.wage) << "a night should pay at least ten minutes of work";
    EXPECT_NEAR(double(gifts.offlineReward(180)), 12.0 * double(gifts.offlineReward(15)), 12)
        << "leaving several times must not pay more";
}

TEST(Gifts, GemsKeepTheirValueOnNewIsland)
{
    const Gifts arrived{.topPrice = 2, .least = 60}, later{.topPrice = 14, .wage = 5000, .least = 60};
    EXPECT_EQ(arrived.valueOfPieces(60), 720);
    EXPECT_EQ(later.valueOfPieces(60), 60'000);
}

TEST(Gifts, ConsecutiveAdsDontDoubleThePlayersCoins)
{
    Gifts gifts{.topPrice = 60, .wage = 1000, .earned = 0, .owned = 10'000};
    for (int i = 0; i < 3; ++i)
        gifts.owned += i % 2 == 0 ? gifts.upgradeBonus(500) : Gifts::BOX_RATES[3] * gifts.boxReward();
    EXPECT_LT(gifts.owned, 20'000);
}

TEST(Gifts, LevelRewardGrowsEvenIfIncomeDropsSlightly)
{
    Gifts gifts{.wage = 100};
    for (const int wage : {100, 110, 105, 130, 120, 120, 150}) {
        gifts.wage = wage;
        const std::int64_t reward = gifts.levelReward();
        EXPECT_GT(reward, gifts.lastLevelReward) << wage;
        gifts.lastLevelReward = reward;
    }
}
