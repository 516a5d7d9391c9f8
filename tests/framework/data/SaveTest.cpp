#include "framework/data/DataClassHandler.h"

#include <future>
#include <random>

#include <gmock/gmock.h>
#include <sys/mman.h>
#include <sys/wait.h>

#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "framework/core/Core.h"
#include "framework/data/Data.h"
#include "framework/data/EncryptUtil.h"
#include "framework/data/SaveFile.h"
#include "tests/framework/data/DataFolder.h"

using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::SizeIs;

namespace game {
namespace {
struct Stock {
    int id = 0;
    std::int64_t amount = 0;
    std::string name;
    RECORD(Stock, id, amount, name)
};

class FarmData : public IDataClass {
public:
    int day = 0, version = 0;
    std::vector<Stock> stocks;
    RECORD(FarmData, day, version, stocks)
    static inline int s_oldest = 2; // oldest version that is still accepted

    void InitWithEmptyData() override { version = 2; }
    void OnDataLoadFinish() override;
};
using Farm = DataClassHandler<FarmData>;

void FarmData::OnDataLoadFinish()
{
    if (day > 99'999)
        throw std::runtime_error("no such day");
    if (version < s_oldest)
        Farm::ResetAsNew(); // destroys this document
}

class TownData : public IDataClass {
public:
    int houses = 0;
    RECORD(TownData, houses)
};
using Town = DataClassHandler<TownData>;

class SaveTest : public DataFolder {
protected:
    SaveTest() { Restart(); }
    ~SaveTest() override { Restart(); }

    static void Restart()
    {
        Farm::document().Unload();
        engine::FreeDestroyed();
    }
    static bool Save(bool force = false)
    {
        Farm::Save(force);
        return Farm::document().Finish();
    }
    static void SaveDay(int day)
    {
        Farm::Load();
        Farm::data().day = day;
        EXPECT_TRUE(Save());
    }
    static void WriteSave(const std::string& text) { EXPECT_TRUE(SaveFile::Write({{"FarmData", text}})); }
    int CountFiles(std::string_view ending) const
    {
        int count = 0;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            count += entry.path().string().find(ending) != std::string::npos;
        return count;
    }
};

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
    engine::Disk::Later("a slow one", [&answer] { answer.get_future().wait(); });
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

// The player must be told, since this isn't their first start.
TEST_F(SaveTest, LosingBothCopiesIsReported)
{
    for (const int day : {1, 2}) {
        SaveDay(day);
        Restart();
    }
    EXPECT_FALSE(SaveDocument::isLost());
    for (const char* const ending : {"", ".last"})
        engine::Files::Write(Farm::dataFilePath() + ending, "damaged");
    Farm::Load();
    EXPECT_TRUE(SaveDocument::isLost());
    EXPECT_EQ(Farm::data().day, 0);
    EXPECT_EQ(CountFiles(".bad"), 2);
}

TEST_F(SaveTest, DamagedDocumentIsSetAsideAndBackupLoaded)
{
    SaveDay(1);
    Restart();
    SaveDay(2);
    Restart();
    engine::Files::Write(Farm::dataFilePath(), "damaged");
    Farm::Load();
    EXPECT_EQ(Farm::data().day, 1);
    EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("is damaged and was kept as")));
    EXPECT_EQ(engine::Files::Read(Farm::dataFilePath() + ".bad1"), "damaged");
}

TEST_F(SaveTest, FirstSaveAlreadyHasBackup)
{
    for (const int day : {1, 2, 3}) {
        SaveDay(day);
        Restart();
        const std::string text = *engine::Files::Read(Farm::dataFilePath());
        engine::Files::Write(Farm::dataFilePath(), day == 2 ? "" : "damaged");
        Farm::Load();
        EXPECT_EQ(Farm::data().day, std::max(1, day - 1));
        EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("is damaged and was kept as")));
        engine::Files::Write(Farm::dataFilePath(), text);
        Restart();
    }
    std::filesystem::remove(Farm::dataFilePath());
    Farm::Load();
    EXPECT_EQ(Farm::data().day, 2);
    EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("is missing")));
    EXPECT_TRUE(Save()) << "the backup should be written as the save";
    EXPECT_TRUE(engine::Files::Has(Farm::dataFilePath()));
}

// The key file has only 24 bytes, but every save depends on it.
TEST_F(SaveTest, DamagedKeyIsRecovered)
{
    SaveDay(7);
    const std::string path = folder + "/cache/key", key = *engine::Files::Read(path);
    for (std::size_t i = 0; i < key.size(); ++i) {
        SCOPED_TRACE(i);
        std::string wrong = key;
        wrong[i] ^= 1;
        Restart();
        engine::Files::Write(path, wrong);
        Farm::Load();
        EXPECT_EQ(Farm::data().day, 7);
        EXPECT_TRUE(Save(true));
        EXPECT_EQ(engine::Files::Read(path), key);
        EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("key\" is damaged")));
    }
    Restart();
    std::filesystem::remove(path);
    Farm::Load();
    EXPECT_EQ(Farm::data().day, 7);
    EXPECT_TRUE(Save(true));
    EXPECT_EQ(engine::Files::Read(path), key);
}

TEST_F(SaveTest, KeyWithoutChecksumStillWorks)
{
    engine::Files::Write(folder + "/cache/key", "abcdefghijk\nzyxasdfgank\n");
    engine::Files::Write(Farm::dataFilePath(),
                         EncryptUtil::AesStr(R"({"day":9,"version":2})", "abcdefghijk", "zyxasdfgank"));
    Farm::Load();
    EXPECT_EQ(Farm::data().day, 9);
    EXPECT_TRUE(Save(true));
    EXPECT_TRUE(engine::Files::Has(folder + "/cache/key.copy"));
    EXPECT_THAT(TakeWarnings(), IsEmpty());
}

TEST_F(SaveTest, RejectsTextOfAnotherDocument)
{
    SaveDay(4);
    SaveDay(5);
    Restart();
    ASSERT_TRUE(SaveFile::Write({{"FarmData", R"({"strFirstStartTime":"","passDay":3,"version":2})"}}));
    Farm::Load();
    EXPECT_EQ(Farm::data().day, 5);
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

// The file may be intact, with the disk or its permissions at fault.
TEST_F(SaveTest, UnreadableSaveStopsStartAndStaysUnchanged)
{
    SaveDay(6);
    Restart();
    for (const std::string& path : {Farm::dataFilePath(), folder + "/cache/key"}) {
        SCOPED_TRACE(path);
        std::filesystem::rename(path, path + ".away");
        std::filesystem::rename(path + (path.ends_with("key") ? ".copy" : ".last"), path + ".away2");
        std::filesystem::create_directories(path); // reading a folder fails
        EXPECT_THROW(Farm::Load(), engine::UnreadableFile);
        EXPECT_TRUE(Save()) << "nothing to save";
        EXPECT_TRUE(std::filesystem::is_directory(path));
        std::filesystem::remove(path);
        std::filesystem::rename(path + ".away", path);
    }
    Farm::Load();
    EXPECT_EQ(Farm::data().day, 6);
    EXPECT_EQ(CountFiles(".bad"), 0);
}

// Whatever the file contains, the game reports the damage and starts.
TEST_F(SaveTest, DamagedFileNeverPreventsStart)
{
    std::mt19937 random(7);
    const auto below = [&random](std::size_t end) { return std::size_t(random() % end); };
    SaveDay(3);
    const std::string sound = *engine::Files::Read(Farm::dataFilePath());
    for (int i = 0; i < 300; ++i) {
        SCOPED_TRACE(i);
        Restart();
        std::filesystem::remove(Farm::dataFilePath() + ".last");
        std::string text = sound;
        if (i % 3 == 0)
            text.resize(below(text.size()));
        else if (i % 3 == 1)
            text[below(text.size())] = char(random());
        else
            std::ranges::generate(text, [&random] { return char(random()); });
        engine::Files::Write(Farm::dataFilePath(), text);
        Farm::Load();
        const int isKept = text != sound && Farm::data().day == 0;
        EXPECT_EQ(TakeWarnings().size() > 0, isKept);
        EXPECT_TRUE(Save());
    }
}

TEST_F(SaveTest, HostileRecordsDoNoHarm)
{
    const std::string deep(200'000, '[');
    const std::string texts[] = {
        "null",
        "[]",
        "{\"day\":1",
        R"({"day":100000})",
        deep,
        R"({"stocks":)" + deep,
        R"({"day":"x","stocks":{"a":1},"version":2})",
        R"({"day":1e300,"version":2,"stocks":[null,5,[],{"amount":1e99}]})",
        "{\"day\":1,\"version\":2,\"stocks\":[{\"name\":\"\xff\xfe\"}]}",
    };
    for (const std::string& text : texts) {
        SCOPED_TRACE(text.substr(0, 60));
        Restart();
        std::filesystem::remove(Farm::dataFilePath() + ".last");
        WriteSave(text);
        Farm::Load();
        EXPECT_EQ(Farm::data().version, 2);
        EXPECT_FALSE(TakeWarnings().empty());
        EXPECT_TRUE(Save(true));
    }
}

TEST_F(SaveTest, InvalidTextDoesNotDamageTheDocument)
{
    Farm::Load();
    Farm::data().day = 5;
    Farm::data().stocks = {{1, 1, "cut \xc3"}};
    EXPECT_TRUE(Save());
    Restart();
    Farm::Load();
    EXPECT_EQ(Farm::data().day, 5);
}

// Kills the program while it saves continuously. Every completed save must be there at the next start.
TEST_F(SaveTest, KilledProcessLosesNoCompletedSave)
{
    struct Shared {
        std::atomic<int> starts, day, saves, failures;
    };
    auto& shared =
        *static_cast<Shared*>(mmap(nullptr, sizeof(Shared), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    const auto play = [&shared] {
        ++shared.starts;
        Farm::Load();
        const int found = Farm::data().day; // the process may have died between a save and the update of shared.day
        shared.failures += found != shared.day && found != shared.day + 1;
        shared.day = found;
        for (int next = found + 1;; ++next) {
            Farm::data().day = next;
            Farm::data().stocks.resize(std::size_t(next % 7) * 100);
            if (Save()) {
                shared.day = next;
                ++shared.saves;
            }
        }
    };
    SaveDay(1); // does the one-time initialisation before the children are forked
    Restart();
    std::mt19937 random(1);
    for (int round = 0; round < 200; ++round) {
        if (round % 20 == 0) { // the first start creates the folder and the keys
            std::filesystem::remove_all(folder + "/cache");
            shared.day = 0;
        }
        const pid_t child = fork();
        if (child == 0)
            play();
        const int enough = shared.saves + int(random() % 3);
        while (shared.starts <= round || shared.saves < enough)
            usleep(100);
        usleep(useconds_t(random() % 10'000));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
    }
    EXPECT_EQ(shared.failures, 0);
    EXPECT_GT(shared.saves, 100);
    EXPECT_EQ(CountFiles(".bad"), 0);
    munmap(&shared, sizeof(Shared));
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
} // namespace
} // namespace game
