/*
 * Opens and closes the processor's card and hands over its finished picture. Open makes a new
 * Machine, points the OpenGL calls at refusals, lets the card's own functions take their places,
 * and sets up frame 0 as the window. SetSize then gives that frame its surfaces, and Copy reads
 * them. SetSize and Copy use s_machine unchecked, so they may only be called between Open and
 * Close.
 */
#include "engine/card/Card.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <string_view>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Team.h"
#include "engine/card/Machine.h"

#include "Contract.h" // made by the build: ALL_CALLS

namespace engine::card {
Machine* s_machine = nullptr;
Machine& Changed()
{
    s_machine->state = nullptr;
    return *s_machine;
}

void Refuse(const char* call)
{
    if (s_machine->refused.insert(call).second)
        WriteLog(LogKind::Error, "the processor's card doesn't know this kind of " + std::string(call));
}

// Until somebody answers it, each call is refused.
template <class Answer, class... Parts> static Answer AnswerOf(Answer (*)(Parts...));
static void RefuseAll()
{
// AnswerOf has no body; decltype only reads the return type from it. A refused call thus returns
// that type's zero value, or nothing for void.
#define CALL(name)                                                                                                     \
    name = [](auto...) {                                                                                               \
        Refuse(#name);                                                                                                 \
        return decltype(AnswerOf(name))();                                                                             \
    };
    ALL_CALLS
#undef CALL
}

bool Card::isNeeded()
{
#if defined(__linux__) && defined(__x86_64__)
    if (!__builtin_cpu_supports("avx2") || !__builtin_cpu_supports("fma"))
        return false;
    // Any value but "own" means no, even an empty one. The processor was checked before, so "own"
    // can't get past that.
    if (const char* const wish = std::getenv("CARD")) // for comparisons
        return std::string_view(wish) == "own";
    std::error_code none;
    return !std::filesystem::exists("/dev/dri", none) && !std::filesystem::exists("/dev/nvidiactl", none);
#else
    return false;
#endif
}

void Card::Open(int width, int height, bool hasDepth)
{
    delete s_machine;
    s_machine = new Machine;
    // Must come first, because it overwrites every call in ALL_CALLS, including answers already in
    // place.
    RefuseAll();
    TakeMemory();
    TakeDrawing();
    Frame window;
    s_machine->textures.Make(1, &window.colour);
    if (hasDepth)
        s_machine->stores.Make(1, &window.store);
    s_machine->frames[0] = window;
    SetSize(width, height);
}

void Card::Close() { delete std::exchange(s_machine, nullptr); }
bool Card::isOpen() { return s_machine; }

void Card::SetSize(int width, int height)
{
    const Frame& window = s_machine->frames[0];
    s_machine->pass.Finish();
    s_machine->textures[window.colour].surface = Surface(Format::Rgba, width, height);
    if (window.store)
        s_machine->stores[window.store] = {Surface(Format::Depth, width, height),
                                           Surface(Format::Marks, width, height)};
}

void Card::Copy(void* pixels, int row, Order order)
{
    constexpr int ROWS = 32;
    s_machine->pass.Finish();
    const Surface& picture = s_machine->textures[s_machine->frames[0].colour].surface;
    // Rounded up, so that the last rows get a piece too: 100 rows make 4 pieces, the last with
    // rows 96 to 99.
    Team::Share((picture.height() + ROWS - 1) / ROWS, [&](int piece) {
        for (int y = piece * ROWS; y < std::min(picture.height(), (piece + 1) * ROWS); ++y) {
            // Row 0 of the surface is the lowest, but the copy begins at the top.
            const auto* const from = picture.row<std::uint32_t>(picture.height() - 1 - y);
            auto* const to =
                reinterpret_cast<std::uint32_t*>(static_cast<std::byte*>(pixels) + std::ptrdiff_t(y) * row);
            // For Bgra, red and blue change places and green stays: 0x00332211 becomes 0xff112233.
            for (int x = 0; x < picture.width(); ++x) // nobody sees through a window
                to[x] = 0xff000000 |
                        (order == Order::Rgba ? from[x]
                                              : (from[x] & 0xff00) | (from[x] & 0xff) << 16 | (from[x] >> 16 & 0xff));
        }
    });
}
} // namespace engine::card
