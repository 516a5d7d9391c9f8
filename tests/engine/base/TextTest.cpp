#include <gtest/gtest.h>

#include "engine/base/DateTime.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/base/Numbers.h"

namespace engine {
TEST(Format, FormatsPlaceholders)
{
    enum class Day { Monday };
    const struct {
        std::string text, expected;
    } CASES[] = {
        {Format("{0} of {1}", 3, "ten"), "3 of ten"},
        {Format("{1}{0}{{}}", 1, true), "True1{}"},
        {Format("{0:D2}|{1:D2}|{2:D2}", 5, -5, 123), "05|-05|123"},
        {Format("{0:N2} {1:N0} {2:N1}", 1234567.891, -999, 0.05), "1,234,567.89 -999 0.1"},
        {Format("{0:0.0} {1:0.##} {2:#,##0.0} {3:00}", 2.0, 1.5, 12345.67, 7), "2.0 1.5 12,345.7 07"},
        {Format("{0} {1} {2}", 0.1f, 1e21, 1.0 / 3), "0.1 1E+21 0.333333333333333"},
        {Format("{0} {1}", Day::Monday, nullptr), "Monday "},
        {Format("[{0,4}|{0,-4}]", 12), "[  12|12  ]"},
        {Format("{0:P0} {1:F1} {2:X4}", 0.25, -0.04, 255), "25 % 0.0 00FF"},
        {Format("{0:yyyy-MM-dd}", DateTime::Of(2026, 2, 3)), "2026-02-03"},
    };
    for (const auto& [text, expected] : CASES)
        EXPECT_EQ(text, expected);
    for (const char* broken : {"{0", "0}", "{1}", "{x}"})
        EXPECT_THROW(Format(broken, 1), FormatError) << broken;
}

TEST(Numbers, ParsingIgnoresTheDeviceLocale)
{
    const struct {
        const char* text;
        std::optional<double> value;
    } CASES[] = {
        {" 1,234.5 ", 1234.5}, {"(3)", -3}, {"3-", -3},  {"-.5", -0.5}, {"1e3", 1000},
        {"1.5x", {}},          {"", {}},    {"--1", {}}, {"inf", {}},
    };
    for (const auto& [text, value] : CASES)
        EXPECT_EQ(ParseNumber(text), value) << text;
    EXPECT_EQ(ParseLong(" +9223372036854775807 "), INT64_MAX);
    EXPECT_EQ(ParseLong("9223372036854775808"), std::nullopt);
    EXPECT_EQ(ParseInt("1.0"), std::nullopt);
    EXPECT_EQ(ExactText(-0.0f), "0");
    EXPECT_EQ(ExactText(-1.5f), "-1.5");
    EXPECT_EQ(ToInt(1e300), INT32_MAX);
    EXPECT_EQ(ToLong(std::nan("")), 0);
}

TEST(DateTime, CountsDaysAndParsesItsOwnText)
{
    const DateTime leap = DateTime::Of(2024, 2, 29, 23, 59, 59);
    EXPECT_EQ((leap + 1).text(), "03/01/2024 00:00:00");
    EXPECT_EQ(DateTime::Parse(leap.text()), leap);
    EXPECT_EQ(DateTime::Parse("2/9/2024"), DateTime::Of(2024, 2, 9));
    EXPECT_EQ(leap.dayOfYear(), 60);
    for (const char* wrong : {"", "02/30/2024", "2024-02-29", "1/2/2024 25:00:00", "1/2", "1/2/2024 "})
        EXPECT_FALSE(DateTime::Parse(wrong)) << wrong;
}

TEST(Math, RotationsUseTheGamesAxisOrder)
{
    const Vec3 forward = Euler({0, 90, 0}) * Vec3(0, 0, 1);
    EXPECT_NEAR(forward.x, 1, 1e-6);
    EXPECT_LT((Euler({30, 0, 0}) * Vec3(0, 0, 1)).y, 0) << "a positive pitch looks down";
    for (const Vec3 degrees : {Vec3(46.5f, 306.2f, 0), Vec3(350, 10, 200), Vec3(90, 45, 0)}) {
        const Vec3 back = Angles(Euler(degrees));
        for (int i = 0; i < 3; ++i)
            EXPECT_NEAR(DeltaAngle(back[i], degrees[i]), 0, 0.05) << degrees[i];
    }
    EXPECT_NEAR(DeltaAngle(350, 10), 20, 1e-4);
    EXPECT_EQ(Direction(Vec3(1), Vec3(1)), Vec3(0));
    EXPECT_NEAR((LookRotation({1, 0, 1}) * Vec3(0, 0, 1)).x, std::sqrt(0.5f), 1e-6);
}
} // namespace engine
