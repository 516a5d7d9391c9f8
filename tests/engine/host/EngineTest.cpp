#include "engine/host/Engine.h"

#include <filesystem>

#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/platform/Files.h"

namespace engine {
TEST(Engine, SaysAtItsEndWhetherAllWasThere)
{
    const std::string folder = testing::TempDir() + "engine" + std::to_string(getpid());
    Files::Write(folder + "/content/Empty.json", "{}");
    struct Case {
        const char *content, *shot;
        int result;
    };
    const Case cases[] = {{"/content", "", 0}, {"/nowhere", "", 1}, {"/content", "undrawn.png", 1}};
    for (const auto& [content, shot, result] : cases) {
        Engine::Options options;
        options.isHeadless = true;
        options.seconds = 0.1;
        options.dataFolder = folder;
        options.content = folder + content;
        options.shot = shot;
        EXPECT_EQ(Engine::Play(options, [] {}), result) << content << " " << shot;
    }
    std::filesystem::remove_all(folder);
}
} // namespace engine
