#include <limits>

#include <gtest/gtest.h>

#include "game/records/LongToShortHelper.h"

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
