#include <cstdlib>
#include <filesystem>

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/assets/Picture.h"
#include "engine/platform/Files.h"

using engine::Files;
using engine::Picture;

namespace {
const std::string FOLDER = testing::TempDir() + "cards" + std::to_string(getpid()) + "/";

// An island with all that stands, walks, flows and rolls on it, as one of the two draws it.
std::unique_ptr<Picture> Draw(const std::string& card)
{
    const std::string log = FOLDER + card + ".log", shot = FOLDER + card + ".png";
    const std::string command =
        (card == "driver" ? "ASAN_OPTIONS=detect_leaks=0 " : "") + // what a driver forgets to free is not ours
        ("CARD=" + card) + " " + Files::programFolder() + "/tidewood-debug --skip-tutorial --data " + FOLDER + card +
        " --size 360x640 --do 'unlock all; hire; go 7001; wait 10' --shot " + shot + " >" + log + " 2>&1";
    EXPECT_EQ(std::system(command.c_str()), 0) << Files::Read(log).value_or("");
    return Picture::Read(Files::Read(shot).value_or(""));
}
} // namespace

// Each program is one text for both. Edges may fall to the other side, and who walks there has dice of his own.
TEST(CardTest, TheProcessorDrawsWhatAGraphicsCardDraws)
{
    std::filesystem::create_directories(FOLDER);
    const std::unique_ptr<Picture> own = Draw("own"), driver = Draw("driver");
    ASSERT_TRUE(own && driver);
    const auto ours = own->ReadPixels(), theirs = driver->ReadPixels();
    ASSERT_EQ(ours->size(), theirs->size());
    std::size_t others = 0;
    for (std::size_t i = 0; i < ours->size(); ++i)
        others += std::abs((*ours)[i] - (*theirs)[i]) > 24;
    EXPECT_LT(double(others) / double(ours->size()), 0.02);
    std::filesystem::remove_all(FOLDER);
}
