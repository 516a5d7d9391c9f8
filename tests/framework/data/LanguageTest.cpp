/*
 * Checks texts, constants, durations, file lookup and the record store against small tables that
 * the tests write themselves. The fixture fills a content folder, mounts it, sets the device
 * language to English and then initialises I18Mgr. Tests either add a TableModule and run frames
 * until its tables are loaded, or set preLoadTableArray and call ReloadAll, which has the tables
 * ready when it returns. TakeWarnings empties the collected warnings, so each check of them covers
 * only what happened since the one before.
 */
#include "framework/core/EventSystem.h"
#include "framework/data/LanguageTable.h"

#include <gmock/gmock.h>

#include "engine/assets/Pack.h"
#include "engine/base/Clock.h"
#include "engine/platform/Settings.h"
#include "engine/scene/Frame.h"
#include "framework/core/Core.h"
#include "framework/data/AbstractTableModule.h"
#include "framework/data/ConstTable.h"
#include "framework/data/DataRecord.h"
#include "framework/data/DurationWords.h"
#include "framework/data/FileMgr.h"
#include "framework/data/I18Mgr.h"
#include "framework/data/TableMgr.h"
#include "tests/framework/data/DataFolder.h"

using engine::Files, engine::Language, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

namespace game {
namespace {
// Names the tables to load in advance, the constants and the table of the current language, for
// tests that load them over several frames as a component of a scene object.
class TableModule : public AbstractTableModule {
    COMPONENT(TableModule, AbstractTableModule)
protected:
    void InitPreLoadTableMetaData() override
    {
        TableConfig::preLoadTableArray = {TDConstTable::metaData(), TDLanguageTable::GetLanguageMetaData()};
    }
};

// Stands for a text on screen: it is filled again when the event for a finished language switch
// arrives, without the test calling Show.
class Label : public Object {
public:
    Label() { Listen(Events::OnLanguageTableSwitchFinish, this, &Label::Show); }
    void Show() { text = TDLanguageTable::GetFormat("Level", 3); }
    std::string text;
};

// The names are matched with the Key column of the const table. MISSING has no row there, so that
// the fallback can be tested.
enum class Consts { COST, NAME, MISSING };

class LanguageTest : public DataFolder {
protected:
    LanguageTest()
    {
        // Odd has a brace that is never closed, and Two holds a backslash followed by n, not a
        // real line break. Both are checked in InvalidTextsAndKeysFallBackSafely.
        Write("language", "Level\tLevel {0}\nOdd\t{oops\nTwo\tone\\ntwo\n");
        Write("language_de", "Level\tStufe {0}\n");
        Files::Write(folder + "/content/config/const.txt",
                     "\t\t\nint\tstring\tstring\nId\tKey\tValue\n1\tCOST\t12\n2\tNAME\toak\n");
        engine::Pack::Mount(folder + "/content");
        engine::Settings::Load();
        engine::Clock::Restart(engine::DateTime::Of(2026, 6, 1));
        engine::Frame::SetStepped(true);
        // Must come before Init, which takes the device's language as long as no choice is stored.
        engine::Device::SetLanguage(Language::English);
        I18Mgr::S().Init();
    }
    ~LanguageTest() override
    {
        engine::Frame::Reset();
        engine::Scene::Clear();
        engine::Pack::Clear();
    }
    void Write(const std::string& name, const std::string& rows) const
    {
        Files::Write(folder + "/content/config/" + name + ".txt", "key\ttext\nstring\tstring\nId\tValue\n" + rows);
    }
    static void RunFrames()
    {
        // Loading and switching need frames to complete: right after the module is added its
        // tables aren't finished, and after these three they must be.
        for (int i = 0; i < 3; ++i)
            engine::Frame::Run(engine::Frame::STEPPED);
    }
};

TEST_F(LanguageTest, SwitchingLanguageUpdatesTextsAndIsRemembered)
{
    engine::Classes<Component>::Add<TableModule>();
    TableModule& module = SceneObject::Create("game").Add<TableModule>();
    Label label;
    EXPECT_FALSE(module.isTableLoadFinish());
    RunFrames();
    ASSERT_TRUE(module.isTableLoadFinish());
    label.Show();
    EXPECT_EQ(label.text, "Level 3");
    // Held across the switch, to check that a text handed out earlier keeps its English content
    // when the table is replaced.
    const std::string& old = TDLanguageTable::Get("Level");
    I18Mgr::S().SwitchLanguage(Language::German);
    RunFrames();
    EXPECT_EQ(label.text, "Stufe 3");
    EXPECT_EQ(old, "Level {0}");
    // Initialises again as a new start would. The device still says English, so "de" can only come
    // from the remembered choice.
    I18Mgr::S().Init();
    EXPECT_EQ(I18Mgr::S().langugePrefix(), "de");
    I18Mgr::S().SwitchLanguage(Language::Thai); // has no texts, so English is used
    RunFrames();
    EXPECT_EQ(label.text, "Level 3");
    EXPECT_THAT(TakeWarnings(), IsEmpty());
}

// Translators reload the tables while they work on a language.
TEST_F(LanguageTest, ReloadingTablesKeepsTheLanguage)
{
    engine::Classes<Component>::Add<TableModule>();
    SceneObject::Create("game").Add<TableModule>();
    RunFrames();
    I18Mgr::S().SwitchLanguage(Language::German);
    RunFrames();
    // No frames run after this, so the German texts must be back as soon as it returns.
    TableMgr::S().ReloadAll();
    EXPECT_EQ(TDLanguageTable::Get("Level"), "Stufe {0}");
}

TEST_F(LanguageTest, DamagedLanguageDownloadFallsBackToEnglish)
{
    // The file breaks off in its header, as after an interrupted download, so it has no usable
    // row.
    Files::Write(FilePath::persistentDataPath4Res() + "config/language_fr.txt", "key\ttext\nstri");
    engine::Pack::Mount(FilePath::persistentDataPath4Res()); // as the game does
    engine::Device::SetLanguage(Language::French);
    I18Mgr::S().Init();
    TableConfig::preLoadTableArray = {TDLanguageTable::GetLanguageMetaData()};
    TableMgr::S().ReloadAll();
    EXPECT_EQ(TDLanguageTable::Get("Level"), "Level {0}");
    EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("is damaged and was kept")));
}

TEST_F(LanguageTest, InvalidTextsAndKeysFallBackSafely)
{
    TableConfig::preLoadTableArray = {TDLanguageTable::metaData(), TDConstTable::metaData()};
    TableMgr::S().ReloadAll();
    // The two characters in the file have become a real line break.
    EXPECT_EQ(TDLanguageTable::Get("Two"), "one\ntwo");
    // These keys mean that there is no text. They give an empty one without a warning, unlike an
    // unknown key, which gives itself and a warning.
    for (const char* none : {"", "-1", "null"})
        EXPECT_EQ(TDLanguageTable::Get(none), "");
    EXPECT_THAT(TakeWarnings(), IsEmpty());
    EXPECT_EQ(TDLanguageTable::GetFormat("Odd", 1), "{oops");
    // Repeated on purpose: the text comes back unfilled both times, but only one warning is
    // expected for the two calls.
    EXPECT_EQ(TDLanguageTable::GetFormat("Odd", 1), "{oops");
    EXPECT_EQ(TDLanguageTable::Get("Nothing"), "Nothing");
    EXPECT_THAT(TakeWarnings(),
                ElementsAre(HasSubstr("\"Odd\" can't be filled"), "Can't find key Nothing in TDLanguage"));
    // Copies the values for each name of the enum. The Reload below changes COST to 13 and drops
    // NAME, yet queries must still give 12 and "oak".
    TDConstTable::InitArrays<Consts>();
    TDConstTable::Reload("\t\t\nint\tstring\tstring\nId\tKey\tValue\n1\tCOST\t13\n");
    EXPECT_EQ(TDConstTable::QueryInt(Consts::COST), 12) << "a reload should only count after the next InitArrays";
    EXPECT_EQ(TDConstTable::QueryString(Consts::NAME), "oak");
    EXPECT_EQ(TDConstTable::QueryFloat(Consts::MISSING, 7), 7);
}

TEST_F(LanguageTest, DurationsIncludeTheirUnits)
{
    // Day, Hours and Minute end with a space and Second doesn't, which is why the expected texts
    // below have a space after "1d" but none after "0s".
    Write("language", "Day\td \nHours\th \nMinute\tm \nSecond\ts\nMin\tmin\nSec\tsec\n"
                      "Two\ttwo\nThree\tthree\nTen\tten\nUI_Summon_Today\ttoday\nUI_Summon_Days\tin {0} days\n");
    TableConfig::preLoadTableArray = {TDLanguageTable::metaData()};
    TableMgr::S().ReloadAll();
    // Each row holds a duration and its text in four formats. 90060 seconds are 86400 + 3600 + 60,
    // so one day, one hour, one minute and no seconds. The first format keeps only the largest
    // unit, the second keeps two.
    const struct {
        int seconds;
        const char *one, *two, *all, *shortest;
    } cases[] = {{0, "0s", "0m 0s", "0s", "0M"},
                 {59, "59s", "0m 59s", "59s", "0M59S"},
                 {3600, "1h ", "1h 0m ", "1h 0m 0s", "1H"},
                 {90060, "1d ", "1d 1h ", "1d 1h 1m 0s", "1D1H"}};
    for (const auto& [seconds, one, two, all, shortest] : cases) {
        EXPECT_EQ(DurationWords::FormatMaxUnitDayOutOne(seconds), one);
        EXPECT_EQ(DurationWords::FormatMaxUnitDayOutTwo(seconds), two);
        EXPECT_EQ(DurationWords::FormatRemainTime(seconds), all);
        EXPECT_EQ(DurationWords::FormatSecOutTwoEx(seconds, true, false), shortest);
    }
    // 125 seconds are 2 minutes and 5 seconds. With the flags the other way round, the units come
    // from the Min and Sec rows instead of being capital letters.
    EXPECT_EQ(DurationWords::FormatSecOutTwoEx(125, false, true), "2min5sec");
    // Here each number is coloured on its own and the units stay plain. The Ex variant below puts
    // one colour around the whole text.
    EXPECT_EQ(DurationWords::FormatColorMaxUnitDayOutTwo(3600), "<color=#A1EE3E>1</color>h <color=#A1EE3E>0</color>m ");
    EXPECT_EQ(DurationWords::FormatColorMaxUnitDayOutTwoEx(3600), "<color=#A1EE3E>1h 0m </color>");

    // Words are joined digit by digit: 13 is ten and three, 20 is two and ten. 23 leaves out the
    // ten and becomes "twothree".
    for (const auto& [number, words] :
         {std::pair(0, ""), {3, "three"}, {10, "ten"}, {13, "tenthree"}, {20, "twoten"}, {23, "twothree"}})
        EXPECT_EQ(DurationWords::FormatCaseDayNum(number), words) << number;
    // Day 1 is today, so day 4 is three days away. Day 24 is 23 days away, which is written in
    // digits instead of words.
    EXPECT_EQ(DurationWords::FormatDateDayNum(1), "today");
    EXPECT_EQ(DurationWords::FormatDateDayNum(4), "in three days");
    EXPECT_EQ(DurationWords::FormatDateDayNum(24), "in 23 days");
}

TEST_F(LanguageTest, OnlyFilesInResReplacePackedOnes)
{
    const std::string res = FilePath::persistentDataPath4Res();
    Files::Write(folder + "/secret.txt", "secret");
    Files::Write(res + "config/const.txt", "newer");
    // Both links lie inside the folder for downloaded files but lead out of it, so checking the
    // name alone wouldn't notice them.
    std::filesystem::create_symlink(folder + "/secret.txt", res + "link.txt");
    std::filesystem::create_directory_symlink(folder, res + "out");
    EXPECT_EQ(FileMgr::ReadSync("config/const.txt"), "newer");
    EXPECT_THAT(TakeWarnings(), IsEmpty());
    // Tries parent steps, links, an absolute path and finally a folder instead of a file. Each
    // must look like a missing file and give exactly one warning for the two calls.
    for (const std::string& name :
         {std::string("../secret.txt"), std::string("link.txt"), std::string("out/secret.txt"), folder + "/secret.txt",
          std::string("config/../../secret.txt"), std::string("config")}) {
        EXPECT_FALSE(FileMgr::FileExists(name));
        EXPECT_EQ(FileMgr::ReadSync(name), std::nullopt);
        EXPECT_THAT(TakeWarnings(), ElementsAre("Can't Find File " + name));
    }
}

TEST_F(LanguageTest, RecordStoreKeepsItsFormat)
{
    DataRecord& record = DataRecord::S();
    // Entries are separated by bars and split at their first colon, so "b" keeps "x:y". Those
    // without a colon are dropped. Of two entries with the same key the first counts: "a" is 1,
    // and adding -3 gives the -2 expected below.
    engine::Settings::Set("DataRecord", "|a:1|b:x:y|broken||a:2");
    record.LoadFromFile();
    EXPECT_TRUE(record.GetBool("a"));
    EXPECT_EQ(record.GetString("b"), "x:y");
    record.SetFloat("c", 1.5f);
    record.AddInt("a", -3);
    // A bar in a value would split the entry at the next load, so the value is refused with a
    // warning and "d" isn't saved.
    record.SetString("d", "one|two");
    EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("can't store \"d\"")));
    record.Save();
    EXPECT_EQ(engine::Settings::Text("DataRecord"), "|a:-2|b:x:y|c:1.5");
    EXPECT_EQ(record.GetInt("nothing", 7), 7);

    class CustomRecord : public DataRecord { // a subclass with its own storage
        std::string GetString(std::string_view key, std::string_view fallback) const override
        {
            const auto found = m_values.find(key);
            return found == m_values.end() ? std::string(fallback) : found->second;
        }
        void SetString(std::string_view key, std::string_view value) override { m_values[std::string(key)] = value; }
        std::map<std::string, std::string, std::less<>> m_values;
    } custom;
    // Called through the base class, so that the typed getters and setters have to go through the
    // two overridden text methods. Otherwise the values wouldn't reach m_values.
    DataRecord& other = custom;
    other.SetBool("guide", true);
    other.AddInt("count", 3);
    other.AddInt("count", 4);
    EXPECT_TRUE(other.GetBool("guide") && other.GetInt("count") == 7 && other.GetFloat("nothing", 2) == 2);
}
} // namespace
} // namespace game
