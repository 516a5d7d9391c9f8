#include "tests/framework/data/SaveTest.h"

#include <future>

#include <gmock/gmock.h>

#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "framework/core/Core.h"
#include "framework/data/Data.h"
#include "framework/data/EncryptUtil.h"

using testing::IsEmpty, testing::SizeIs;

namespace game {
namespace {
class TownData : public IDataClass {
public:
    int houses = 0;
    RECORD(TownData, houses)
};
using Town = DataClassHandler<TownData>;
} // namespace

TEST_F(SaveTest, FileNamesAndEncryptionNeverChange)
{
    EXPECT_EQ(SaveFile::NameHash(""), 371857150);
    EXPECT_EQ(SaveFile::NameHash("abc"), 1099313834);
    EXPECT_EQ(SaveFile::NameHash("HometownData"), -1109891015);
    const std::string text = EncryptUtil::AesStr("{\"day\":1}", "abcdefghijk", "zyxasdfgank");
    EXPECT_EQ(text, "Qxmymwf+3eNlqipv9yWLIA=="); // computed with another program
    EXPECT_EQ(EncryptUtil::UnAesStr(text, "abcdefghijk", "zyxasdfgank"), "{\"day\":1}");
}

TEST_F(SaveTest, DocumentSurvivesRestart)
{
    Farm::Load();
    EXPECT_EQ(Farm::data().version, 2);
    Farm::data().day = 12;
    Farm::data().stocks = {{5, 1LL << 40, "Böden \"A\"\n"}};
    ASSERT_TRUE(Save());
    Restart();
    EXPECT_THROW(Farm::data(), engine::MissingObject);
    Farm::Load();
    EXPECT_EQ(Farm::data().day, 12);
    ASSERT_THAT(Farm::data().stocks, SizeIs(1));
    EXPECT_EQ(Farm::data().stocks[0].amount, 1LL << 40);
    EXPECT_EQ(Farm::data().stocks[0].name, "Böden \"A\"\n");
    EXPECT_THAT(TakeWarnings(), IsEmpty());
}

TEST_F(SaveTest, SecondPlayerHasSeparateFile)
{
    SaveDay(5);
    const std::string first = Farm::dataFilePath();
    Restart();
    Farm::document().SetFileNameKey("-ann");
    EXPECT_EQ(Farm::dataFilePath(), first + "-ann");
    Farm::Load();
    EXPECT_EQ(Farm::data().day, 0) << "the second player should start without progress";
    SaveDay(9);
    Restart();
    Farm::document().SetFileNameKey("");
    Farm::Load();
    EXPECT_EQ(Farm::data().day, 5);
}

TEST_F(SaveTest, UnchangedDocumentIsNotWritten)
{
    SaveDay(1);
    std::filesystem::remove(Farm::dataFilePath());
    EXPECT_TRUE(Save());
    EXPECT_FALSE(engine::Files::Has(Farm::dataFilePath()));
    EXPECT_TRUE(Save(true));
    EXPECT_TRUE(engine::Files::Has(Farm::dataFilePath()));
}

TEST_F(SaveTest, FailedWriteIsRetried)
{
    Farm::Load();
    std::filesystem::create_directories(Farm::dataFilePath() + "/in the way");
    EXPECT_FALSE(Save());
    EXPECT_THAT(TakeWarnings(), SizeIs(1));
    std::filesystem::remove_all(Farm::dataFilePath());
    EXPECT_TRUE(Save());
    EXPECT_TRUE(engine::Files::Has(Farm::dataFilePath()));
}

// A payment is saved first, and the purchased goods shortly after. The disk is slow, and the first write fails.
TEST_F(SaveTest, LaterSaveIsDiscardedIfEarlierOneFailed)
{
    const auto save = [] { SaveDocument::Save({&Farm::document(), &Town::document()}); };
    Farm::Load();
    Town::Load();
    save();
    engine::Disk::Finish();
    std::filesystem::create_directory(engine::Files::TemporaryPath(Farm::dataFilePath()));
    std::promise<void> answer;
    engine::Disk::Queue("a slow one", [&answer] { answer.get_future().wait(); });
    Farm::data().day = 1;
    save();
    Town::data().houses = 1;
    save();
    answer.set_value();
    Town::document().Unload();
    Town::Load();
    EXPECT_EQ(Town::data().houses, 0);
    EXPECT_THAT(TakeWarnings(), testing::Not(IsEmpty()));
    Town::document().Unload();
}

TEST_F(SaveTest, OutdatedSaveStartsOver)
{
    WriteSave(R"({"day":50,"version":1})");
    Farm::Load();
    EXPECT_EQ(Farm::data().day, 0);
    EXPECT_EQ(Farm::data().version, 2);
    EXPECT_TRUE(Save());
    EXPECT_EQ(CountFiles(".bad"), 0);
}

TEST_F(SaveTest, ImpossibleNumbersAreCorrected)
{
    WriteSave(R"({"day":-5,"version":2,"stocks":[{"id":1,"amount":-9223372036854775808},{"id":2,"amount":7}]})");
    Farm::Load();
    EXPECT_EQ(Farm::data().day, 0);
    EXPECT_EQ(Farm::data().stocks[0].amount, 0);
    EXPECT_EQ(Farm::data().stocks[1].amount, 7);
}

// A new version may have additional or different fields.
TEST_F(SaveTest, OldSavesSurviveUpdates)
{
    for (const std::string text : {R"({"day":7})", R"({"day":7,"gone":1,"also":2,"long":3,"ago":4,"stocks":[]})"}) {
        SCOPED_TRACE(text);
        Restart();
        WriteSave(text);
        FarmData::s_oldest = 0;
        Farm::Load();
        FarmData::s_oldest = 2;
        EXPECT_EQ(Farm::data().day, 7);
        EXPECT_THAT(TakeWarnings(), IsEmpty());
    }
}

TEST_F(SaveTest, AutoSavesOnPauseTwiceAMinuteAndOnQuit)
{
    RegisterCoreTypes();
    RegisterDataTypes();
    engine::Clock::Restart(engine::DateTime::Of(2026, 6, 1));
    const auto writtenDay = [] {
        const auto text = SaveFile::Read(Farm::dataFilePath()).value_or("");
        return text.substr(0, text.find(','));
    };
    Farm::Load();
    Farm handler;
    handler.EnableAutoSave();
    handler.EnableAutoSave();
    Farm::data().day = 1;
    engine::Frame::SendPause(false);
    EXPECT_EQ(writtenDay(), "");
    engine::Frame::SendPause(true);
    EXPECT_EQ(writtenDay(), "{\"day\":1");
    Farm::data().day = 2;
    for (int i = 0; i < 305; ++i)
        engine::Frame::Run(engine::Frame::LONGEST);
    Farm::document().Finish();
    EXPECT_EQ(writtenDay(), "{\"day\":2");
    Farm::data().day = 3;
    engine::Frame::SendQuit();
    EXPECT_EQ(writtenDay(), "{\"day\":3");
    engine::Frame::Reset();
    engine::Scene::Clear();
}
} // namespace game
