#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/assets/Picture.h"
#include "engine/platform/Files.h"
#include "framework/Engine.h"

using engine::Files;
using engine::Picture;

namespace {
const std::string FOLDER = testing::TempDir() + "renderers" + std::to_string(getpid()) + "/";
constexpr int WIDTH = 360, HEIGHT = 640;

// Writes a session of the given length in the game's own recording format.
void Record(const std::string& commands, int frames)
{
    std::filesystem::create_directories(FOLDER + "session/saves");
    std::ofstream(FOLDER + "session/events")
        << "begin " << game::DateTime::Of(2026, 6, 1, 9).ticks()
        << "\nlanguage 10\nswitch --skip-tutorial\nswitch --size\n"
        << "switch " << WIDTH << 'x' << HEIGHT << "\nswitch --do\nswitch " << commands << "\nend " << frames << '\n';
}

// Replays the session with the software renderer ("software") or the graphics driver ("opengl"), and returns the last
// picture.
std::vector<std::uint8_t> Replay(const std::string& renderer)
{
    const std::string log = FOLDER + "log", shot = FOLDER + renderer + ".png";
    const std::string command =
        (renderer == "opengl" ? "ASAN_OPTIONS=detect_leaks=0 " : "") + // leaks in the driver aren't ours
        ("TIDEWOOD_RENDERER=" + renderer) + " " + Files::programFolder() + "/tidewood-debug --replay " + FOLDER +
        "session --shot " + shot + " >" + log + " 2>&1";
    EXPECT_EQ(std::system(command.c_str()), 0) << Files::Read(log).value_or("");
    const std::unique_ptr<Picture> picture = Picture::Read(Files::Read(shot).value_or(""));
    return picture ? *picture->ReadPixels() : std::vector<std::uint8_t>();
}

// The mean difference of all pixels, and that of the square where it is largest.
struct Difference {
    double mean = 0, worst = 0;
};
Difference Compare(const std::vector<std::uint8_t>& one, const std::vector<std::uint8_t>& other)
{
    constexpr int SQUARE = 20;
    Difference found;
    for (int top = 0; top < HEIGHT; top += SQUARE)
        for (int left = 0; left < WIDTH; left += SQUARE) {
            double sum = 0;
            for (int y = top; y < top + SQUARE; ++y)
                for (int i = (y * WIDTH + left) * 4; i < (y * WIDTH + left + SQUARE) * 4; ++i)
                    sum += std::abs(one[std::size_t(i)] - other[std::size_t(i)]) * 4 / 3.0; // alpha is always 255
            found.mean += sum / (WIDTH * HEIGHT * 4);
            found.worst = std::max(found.worst, sum / (SQUARE * SQUARE * 4));
        }
    return found;
}
} // namespace

// Both use the same shaders, so only pixels at edges may differ.
TEST(SoftwareRendererTest, SoftwareRendererMatchesTheGraphicsDriver)
{
    const std::pair<const char*, int> SESSIONS[] = {
        {"unlock all; hire; go 1001", 900}, // buildings, characters, water and conveyor belts
        {"stand 15 5", 130},                // the player is highlighted behind a tree
    };
    for (const auto& [commands, frames] : SESSIONS) {
        Record(commands, frames);
        const std::vector<std::uint8_t> software = Replay("software"), driver = Replay("opengl");
        ASSERT_EQ(software.size(), std::size_t(WIDTH * HEIGHT * 4)) << commands;
        ASSERT_EQ(driver.size(), software.size()) << commands;
        const Difference difference = Compare(software, driver);
        EXPECT_LT(difference.mean, 1) << commands;
        EXPECT_LT(difference.worst, 20) << commands;
    }
    std::filesystem::remove_all(FOLDER);
}
