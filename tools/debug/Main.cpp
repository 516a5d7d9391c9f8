// The game with what helps to try it out: see docs/tools.md.
#include "app/Play.h"
#include "engine/render/Render.h"
#include "engine/scene/Frame.h"
#include "game/debug/DebugTools.h"

using engine::Engine;

namespace {
constexpr std::string_view USAGE = R"(
  --do "COMMANDS"   runs them when the player can walk, such as "coins 5000; unlock 1001; panel ShopPanel"; "help"
                    lists them. A shot is taken when they are done
)";

std::string s_commands;
bool s_endsThen = false;

void Prepare(Engine::Options& options)
{
    constexpr double LONGEST = 600; // seconds, should the world never come
    s_endsThen = !s_commands.empty() && options.seconds == 0 && (options.isHeadless || !options.shot.empty());
    if (s_endsThen)
        options.seconds = LONGEST;
}

// Only the last frames are drawn.
void EndWhenDone(float)
{
    constexpr int FRAMES = 3; // until everything has its picture
    static int drawn = 0;
    const bool isDone = game::DebugTools::S().isDone();
    engine::SetDrawing(isDone);
    if (isDone && ++drawn == FRAMES)
        engine::Frame::RequestQuit();
}

void Begin()
{
    game::DebugTools::Start();
    game::DebugTools::S().Do(s_commands);
    if (s_endsThen)
        engine::Frame::On(engine::Stage::Messages, "the end of the commands", &EndWhenDone);
}
} // namespace

int main(int count, char** values)
{
    const auto keep = [](const std::string& value) { return s_commands = value, !value.empty(); };
    return PlayTidewood(count, values, {USAGE, {{"--do", true, keep}}, &Prepare, &Begin});
}
