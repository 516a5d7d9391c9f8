#include "framework/extras/core/Texts.h"

#include <gmock/gmock.h>

#include "framework/extras/core/PathHelper.h"
#include "framework/extras/core/RegexHelper.h"
#include "framework/extras/core/TimeStamps.h"
#include "framework/extras/core/UtilityMgr.h"
#include "framework/extras/data/PelProductMap.h"
#include "framework/extras/data/PurchaseModule.h"
#include "tests/framework/extras/ExtrasCoreTest.h"

namespace game {
using testing::ElementsAre;

struct Caller {
    [[gnu::noinline]] static std::string Call() { return GetStackTraceModelName() + "."; }
};

TEST(RegexHelper, ReplacesOnlyKnownKeys)
{
    RegexHelper texts;
    texts.RegisterKeyProcess("<name>", [] { return "Ada <day>"; });
    texts.RegisterKeyProcess("<day>", [] { return "Monday"; });
    const std::pair<const char*, const char*> cases[] = {{"Hello <name>, <name>", "Hello Ada <day>, Ada <day>"},
                                                         {"<<day>>", "<Monday>"},
                                                         {"1 > 0 <day", "1 > 0 <day"},
                                                         {"<what> on <day>", "<what> on Monday"},
                                                         {"", ""}};
    for (const auto& [raw, filled] : cases)
        EXPECT_EQ(texts.ProcessString(raw), filled);
}

TEST(PathHelper, StripsFolderAndSuffixFromAssetPaths)
{
    EXPECT_EQ(PathHelper::FullAssetPath2Name("Res/UI/MainPanel.dat"), "MainPanel");
    EXPECT_EQ(PathHelper::FileNameWithoutSuffix(".hidden"), ".hidden");
}

TEST(PelProductMap, ConvertsBetweenStoreAndItemNames)
{
    for (const auto& [store, item] : {std::pair("fendrow.co.x2_gold", "x2_gold"),
                                      {"fendrow.co.offline_10h_new", "offline_10h"},
                                      {"somebody.else", "somebody.else"}}) {
        EXPECT_EQ(PelProductMap::GetItem(store), item);
        EXPECT_EQ(PelProductMap::GetOriItem(item), store);
    }
    EXPECT_EQ(PelProductMap::GetItem("x2_gold"), "x2_gold")
        << "a name without the publisher's prefix isn't a store product";
}

TEST(UtilityMgr, RatioDependsOnDeviceLanguage)
{
    using engine::Device, engine::Language;
    const Language original = Device::language();
    const std::pair<Language, float> cases[] = {
        {Language::English, 1}, {Language::Spanish, 0.6f}, {Language::Korean, 0.36f}, {Language::Thai, 0.1f}};
    for (const auto& [language, ratio] : cases) {
        Device::SetLanguage(language);
        EXPECT_EQ(UtilityMgr::getRatio(), ratio);
    }
    Device::SetLanguage(original);
}

TEST_F(ExtrasCoreTest, FormattersReturnExpectedTexts)
{
    Clock::Restart(DateTime::Of(2026, 3, 1, 0, 30));
    const std::pair<std::string, std::string> texts[] = {
        {std::string(TrimHeadChar("000123", "0")), "123"},
        {std::string(TrimHeadChar("aab", "aa")), "aab"},
        {Convert2CurrencyFormat("1234567", 3), "1,234,567"},
        {Convert2CurrencyFormat("123", 3), "123"},
        {GetMultilineWordsEN("abcdefghij", 3), "abc\ndef\nghi\nj"},
        {CustomDateFormat::FormatTime(90061), "01:01:01:01"},
        {GetYesterdayMonthStrDay(), "February 28th"},
        {SafeFormat("{0} of {1", 3), "{0} of {1"},
        {SafeFormat("{0} of {1}", 3, "oak"), "3 of oak"},
        {SafeFormatList("{0} of {1}", "3;oak"), "3 of oak"},
        {PurchaseModule::GetPriceText({.id = "pack", .price = 199}), "$1.99"},
        {PurchaseModule::GetPriceText({.id = "pack", .localPriceString = "1,99 €", .price = 199}), "1,99 €"},
        {PurchaseModule::GetPriceText({.id = "gift"}), ""},
    };
    for (const auto& [made, expected] : texts)
        EXPECT_EQ(made, expected);
}

TEST_F(ExtrasCoreTest, TimeStampsConvertAndCompare)
{
    Clock::Restart(DateTime::Of(2026, 3, 1, 0, 30));
    EXPECT_TRUE(TimeStamps::IsYesterday(DateTime::Of(2026, 2, 28, 23)));
    EXPECT_FALSE(TimeStamps::IsToday(DateTime::Of(2026, 2, 1)));
    EXPECT_EQ(TimeStamps::GetTimeFromTimestamp(TimeStamps::GetTimeStamp(Clock::now())), Clock::now());
    EXPECT_EQ(TimeStamps::GetTimeStampAfterSec("1000", 2), "3000");
}

TEST_F(ExtrasCoreTest, ParsesBoolListsAndNamesTheCaller)
{
    EXPECT_THAT(String2ListBool("1|no||TRUE", '|'), ElementsAre(true, false, false, true));
    EXPECT_THAT(Caller::Call(), testing::EndsWith("->Caller::Call()."));
}
} // namespace game
