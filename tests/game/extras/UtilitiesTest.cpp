#include <tuple>

#include <gtest/gtest.h>

#include "engine/platform/Settings.h"
#include "game/extras/BigIntToShortHelper.h"
#include "game/extras/LeaderboardEntry.h"
#include "game/extras/MeasureUnitHelper.h"

using namespace game;

TEST(UtilitiesTest, HugeAmountsKeepOneDecimal)
{
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"10000", "10000", "10000"},
        {"10001", "10.0K", "10.0 Thousand"},
        {"1000000", "1000.0K", "1000.0 Thousand"},
        {"12990000000000", "12.9T", "12.9 Trillion"},
        {"1500000000000000000000000", "1.5 Z", "1.5 Septillion"},
    };
    for (const auto& [number, letter, word] : cases) {
        EXPECT_EQ(BigIntToShortHelper::BigToShortString(BigInteger(number), " "), letter);
        EXPECT_EQ(BigIntToShortHelper::BigToShortString(BigInteger(number), " ", ShortType::LongLine), word);
    }
    EXPECT_FLOAT_EQ(BigIntToShortHelper::BigToShortFloat(BigInteger("12990000")), 12.9f);
}

TEST(UtilitiesTest, GroupedCounterCarriesAndBorrows)
{
    engine::Settings::DeleteAll();
    EXPECT_FALSE(MeasureUnitHelper::AddCount(0, 0, 0, -1));
    EXPECT_TRUE(MeasureUnitHelper::AddCount(1, 0, 0, 0));
    EXPECT_TRUE(MeasureUnitHelper::AddCount(0, 0, 0, -1));
    EXPECT_TRUE(MeasureUnitHelper::CompareToTotal(0, 999, 999, 999));
    EXPECT_FALSE(MeasureUnitHelper::CompareToTotal(1, 0, 0, 0));
    EXPECT_TRUE(MeasureUnitHelper::AddCount(0, 500, 0, 1));
    EXPECT_EQ(MeasureUnitHelper::GetTotalCount(), "1.5B");
}

TEST(UtilitiesTest, LeaderboardEntryConvertsToDictionary)
{
    const auto entry = LeaderboardEntry{"7", "Willow", 58}.ToDictionary();
    EXPECT_EQ(entry.size(), 3u);
    EXPECT_EQ(engine::Args{entry.at("username")}.Text(0), "Willow");
    EXPECT_EQ(engine::Args{entry.at("score")}.Int(0), 58);
}
