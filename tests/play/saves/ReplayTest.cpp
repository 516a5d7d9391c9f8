#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <random>

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/platform/Files.h"
#include "framework/Engine.h"

using game::Format;

namespace {
const std::string FOLDER = testing::TempDir() + "records" + std::to_string(getpid()) + "/";

// Writes the recording of a busy minute: walking with the stick, random taps, and a short pause.
void WriteRecording(const std::string& folder)
{
    std::filesystem::create_directories(folder + "/saves");
    std::ofstream events(folder + "/events");
    events << "begin " << game::DateTime::Of(2026, 6, 1, 9).ticks() << "\nlanguage 10\nswitch --skip-tutorial\n"
           << "switch --do\nswitch unlock all; hire; coins 100000\n";
    std::mt19937 random(5);
    const auto point = [&random] { return Format("{0} {1}", random() % 720, random() % 1280); };
    for (int frame = 300; frame < 3600; frame += 60) {
        const std::string from = random() % 3 ? Format("360 {0}", 200 + random() % 200) : point();
        events << frame << " press " << from << '\n';
        for (int i = 1; i < 40; i += 8)
            events << frame + i << " move " << point() << '\n';
        events << frame + 45 << " release " << from << '\n';
    }
    events << "1800 pause 1\n1800 pause 0\nend 3600\n";
}

int Play(const std::string& switches)
{
    const std::string program = engine::Files::programFolder() + "/tidewood-debug ";
    return std::system((program + switches + " >" + FOLDER + "log 2>&1").c_str());
}
int Replay(const std::string& switches) { return Play("--replay " + FOLDER + switches); }
} // namespace

TEST(ReplayTest, ReplayEndsWithTheSameSave)
{
    WriteRecording(FOLDER + "minute");
    ASSERT_EQ(Replay("minute --record " + FOLDER + "record"), 0) << engine::Files::Read(FOLDER + "log").value_or("");
    EXPECT_EQ(Replay("record"), 0) << engine::Files::Read(FOLDER + "log").value_or("");
    std::string record = engine::Files::Read(FOLDER + "record/events").value_or("");
    const std::size_t press = record.find(" press ", record.size() / 2);
    ASSERT_NE(press, std::string::npos);
    engine::Files::Write(FOLDER + "record/events", record.replace(press, 7, " move "));
    EXPECT_NE(Replay("record"), 0) << "a changed recording must not result in the same save";
    std::filesystem::remove_all(FOLDER);
}

TEST(ReplayTest, RecordedSessionReplaysWithoutWindow)
{
    std::filesystem::create_directories(FOLDER);
    ASSERT_EQ(Play("--record " + FOLDER + "seen --data " + FOLDER +
                   "own --skip-tutorial --size 180x320 --speed 0 --seconds 12 --do 'unlock all; hire; wait 1; map 2'"),
              0);
    EXPECT_EQ(Replay("seen"), 0) << engine::Files::Read(FOLDER + "log").value_or("");
    std::filesystem::remove_all(FOLDER);
}
