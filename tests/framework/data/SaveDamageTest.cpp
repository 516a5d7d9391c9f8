/*
 * Damages, removes or blocks the files of a save and checks what the next start makes of them.
 * Most tests save a day, call Restart, change files on disk and load again, then compare the day,
 * the warnings and the files set aside. A save has a backup ending in .last, the key has one
 * ending in .copy, and damaged files are kept with .bad in their names. The last test instead
 * kills child processes while they save.
 */
#include <random>

#include <gmock/gmock.h>
#include <sys/mman.h>
#include <sys/wait.h>

#include "framework/data/EncryptUtil.h"
#include "tests/framework/data/SaveTest.h"

using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

// Damaged, missing and unreadable saves, and a program that is killed while it saves.
namespace game {
// The player must be told, since this isn't their first start.
TEST_F(SaveTest, LosingBothCopiesIsReported)
{
    // Two saves with a restart after each leave both a save and a backup to damage.
    for (const int day : {1, 2}) {
        SaveDay(day);
        Restart();
    }
    EXPECT_FALSE(SaveDocument::isLost());
    for (const char* const ending : {"", ".last"})
        engine::Files::Write(Farm::dataFilePath() + ending, "damaged");
    Farm::Load();
    EXPECT_TRUE(SaveDocument::isLost());
    // Day 0 is that of a new document. Both damaged copies must have been kept, hence two .bad
    // files.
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
    // The backup holds the state from before the second save, so one day is lost and not the whole
    // game.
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
        // An empty file has to count as damaged too, so the second round uses one.
        engine::Files::Write(Farm::dataFilePath(), day == 2 ? "" : "damaged");
        Farm::Load();
        // The backup is one save behind, except after the first save, when it holds the same day:
        // days 1, 2 and 3 give 1, 1 and 2.
        EXPECT_EQ(Farm::data().day, std::max(1, day - 1));
        EXPECT_THAT(TakeWarnings(), ElementsAre(HasSubstr("is damaged and was kept as")));
        // Puts the intact save back, so that the next round builds on the day just saved and not
        // on the older backup.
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
        // Flips one bit in a different byte each round, so damage at each position of the file has
        // to be noticed.
        wrong[i] ^= 1;
        Restart();
        engine::Files::Write(path, wrong);
        Farm::Load();
        EXPECT_EQ(Farm::data().day, 7);
        EXPECT_TRUE(Save(true));
        // The file must get its old content back byte for byte. A new key couldn't read the
        // existing save.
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
    // This key file has just the two texts, and the save below is encrypted with the same two. It
    // must load without a warning, and saving adds the copy of the key.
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
    // This text is intact and has the right version, but its fields belong to another document.
    // Taking it would silently leave the day at 0.
    ASSERT_TRUE(SaveFile::Write({{"FarmData", R"({"strFirstStartTime":"","passDay":3,"version":2})"}}));
    Farm::Load();
    EXPECT_EQ(Farm::data().day, 5);
}

// The file may be intact, with the disk or its permissions at fault.
TEST_F(SaveTest, UnreadableSaveStopsStartAndStaysUnchanged)
{
    SaveDay(6);
    Restart();
    for (const std::string& path : {Farm::dataFilePath(), folder + "/cache/key"}) {
        SCOPED_TRACE(path);
        std::filesystem::rename(path, path + ".away");
        // Moves the spare copy away as well, since loading it would hide the error. It isn't put
        // back, so the final load works from the original files alone.
        std::filesystem::rename(path + (path.ends_with("key") ? ".copy" : ".last"), path + ".away2");
        std::filesystem::create_directories(path); // reading a folder fails
        EXPECT_THROW(Farm::Load(), engine::UnreadableFile);
        // Nothing was loaded, so there is nothing to write, and saving must leave the unreadable
        // path as it is.
        EXPECT_TRUE(Save()) << "nothing to save";
        EXPECT_TRUE(std::filesystem::is_directory(path));
        std::filesystem::remove(path);
        std::filesystem::rename(path + ".away", path);
    }
    Farm::Load();
    EXPECT_EQ(Farm::data().day, 6);
    // Unreadable isn't the same as damaged, so no file may have been set aside.
    EXPECT_EQ(CountFiles(".bad"), 0);
}

// The game reports any damage and starts.
TEST_F(SaveTest, DamagedFileNeverPreventsStart)
{
    // The fixed seed makes every run damage the files in the same way, so a failing round can be
    // repeated.
    std::mt19937 random(7);
    const auto below = [&random](std::size_t end) { return std::size_t(random() % end); };
    SaveDay(3);
    const std::string intact = *engine::Files::Read(Farm::dataFilePath());
    for (int i = 0; i < 300; ++i) {
        SCOPED_TRACE(i);
        Restart();
        // Without a backup, the load has to cope with the damaged file itself.
        std::filesystem::remove(Farm::dataFilePath() + ".last");
        std::string text = intact;
        // Rotates through three kinds of damage: a file cut short, a single replaced byte, and
        // random bytes of the same length.
        if (i % 3 == 0)
            text.resize(below(text.size()));
        else if (i % 3 == 1)
            text[below(text.size())] = char(random());
        else
            std::ranges::generate(text, [&random] { return char(random()); });
        engine::Files::Write(Farm::dataFilePath(), text);
        Farm::Load();
        // A replaced byte can happen to equal the old one, which leaves the file intact. A warning
        // is expected exactly when a changed file leads to a new document with day 0.
        const int isKept = text != intact && Farm::data().day == 0;
        EXPECT_EQ(TakeWarnings().size() > 0, isKept);
        EXPECT_TRUE(Save());
    }
}

TEST_F(SaveTest, InvalidRecordsNeverPreventStart)
{
    // A parser that calls itself for each bracket could run out of stack at this depth.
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
        // Whatever the text was, the document in use must have the current version and, as checked
        // below, be fit to be saved again.
        EXPECT_EQ(Farm::data().version, 2);
        EXPECT_FALSE(TakeWarnings().empty());
        EXPECT_TRUE(Save(true));
    }
}

TEST_F(SaveTest, InvalidTextDoesNotDamageTheDocument)
{
    Farm::Load();
    Farm::data().day = 5;
    // The name ends with the first byte of a two-byte UTF-8 character. Such a text must not cost
    // the player the rest of the document, here the day.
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
    // Memory shared with the forked children, so their counts are still there after they are
    // killed. It starts out as zeros.
    auto& shared =
        *static_cast<Shared*>(mmap(nullptr, sizeof(Shared), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    const auto play = [&shared] {
        ++shared.starts;
        Farm::Load();
        const int found = Farm::data().day; // the process may have died between a save and the update of shared.day
        // With shared.day at 7, finding 7 or 8 is fine: the 8 was saved just before the kill.
        // Finding 6 would mean a lost save.
        shared.failures += found != shared.day && found != shared.day + 1;
        shared.day = found;
        for (int next = found + 1;; ++next) {
            Farm::data().day = next;
            // Varies the document between 0 and 600 stocks, so that saves of different lengths are
            // interrupted.
            Farm::data().stocks.resize(std::size_t(next % 7) * 100);
            if (Save()) {
                // Set only after Save has reported success, so this is the day that the next start
                // must at least find.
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
        // Doesn't return, so the child never reaches the code below, which is for the parent.
        if (child == 0)
            play();
        // Asks for up to two more saves, so some children may be killed during their first save
        // and others later.
        const int enough = shared.saves + int(random() % 3);
        // Waits until this round's child has started, which makes starts one higher than round,
        // and until enough saves are done.
        while (shared.starts <= round || shared.saves < enough)
            usleep(100);
        // A random delay of less than 10 milliseconds moves the kill to different points within a
        // save.
        usleep(useconds_t(random() % 10'000));
        kill(child, SIGKILL);
        // The child must be gone before the next round deletes the folder or starts another one
        // that uses the same files.
        waitpid(child, nullptr, 0);
    }
    EXPECT_EQ(shared.failures, 0);
    // Makes sure that the test has really saved often enough to mean something.
    EXPECT_GT(shared.saves, 100);
    EXPECT_EQ(CountFiles(".bad"), 0);
    munmap(&shared, sizeof(Shared));
}
} // namespace game
