#include <limits>

#include <gtest/gtest.h>

#include "engine/platform/Settings.h"
#include "game/records/BigIntToShortHelper.h"
#include "game/records/MeasureUnitHelper.h"

using namespace game;

TEST(LongToShortTest, AmountsAreTruncatedNotRounded)
{
    const std::pair<std::int64_t, const char*> cases[] = {
        {-5000, "-5000"},
        {0, "0"},
        {999, "999"},
        {1000, "1K"},
        {1005, "1K"},
        {1050, "1.05K"},
        {1234, "1.23K"},
        {999'999, "999.99K"},
        {1'000'000, "1M"},
        {12'345'678, "12.34M"},
        {2'500'000'000, "2.50B"},
        {std::numeric_limits<std::int64_t>::max(), "9223.37Q"},
    };
    for (const auto& [number, text] : cases)
        EXPECT_EQ(LongToShortHelper::Long2ShortStr(number), text);
    EXPECT_EQ(LongToShortHelper::Long2ShortStr(2'500'000, " ", ShortType::LongLine), "2.50 Million");
}

TEST(LongToShortTest, HugeAmountsKeepOneDecimal)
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

TEST(LongToShortTest, GroupedCounterCarriesAndBorrows)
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
