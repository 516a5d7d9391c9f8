#include "engine/platform/Keys.h"

#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/platform/InputRecorder.h"

namespace engine {
namespace {
struct Named {
    std::string_view name;
    int key;
};

// clang-format off
constexpr Named NAMES[] = {
    {"Backspace", Keys::Backspace}, {"Tab", Keys::Tab}, {"Return", Keys::Return}, {"Escape", Keys::Escape},
    {"Space", Keys::Space}, {"Delete", Keys::Delete}, {"Up", Keys::Up}, {"Down", Keys::Down}, {"Right", Keys::Right},
    {"Left", Keys::Left}, {"F1", Keys::F1}, {"F2", Keys::F2}, {"F3", Keys::F3}, {"F4", Keys::F4}, {"F5", Keys::F5},
    {"F6", Keys::F6}, {"F7", Keys::F7}, {"F8", Keys::F8}, {"F9", Keys::F9}, {"F10", Keys::F10}, {"F11", Keys::F11},
    {"F12", Keys::F12}, {"Shift", Keys::Shift}, {"Control", Keys::Control}, {"Alt", Keys::Alt},
};
// clang-format on

std::set<int> s_held, s_down;
std::vector<std::pair<int, bool>> s_waitingKeys;
std::string s_typed, s_waitingText;
} // namespace

int Keys::Number(std::string_view name)
{
    if (name.size() == 1)
        return name[0] >= 'A' && name[0] <= 'Z' ? name[0] + 32 : name[0];
    for (const auto& [known, key] : NAMES)
        if (name == known)
            return key;
    return 0;
}

bool Keys::wentDown(int key) { return s_down.contains(key); }
bool Keys::isHeld(int key) { return s_held.contains(key); }

void Keys::Press(int key)
{
    InputRecorder::Record("down", std::to_string(key));
    s_waitingKeys.emplace_back(key, true);
}

void Keys::Release(int key)
{
    InputRecorder::Record("up", std::to_string(key));
    s_waitingKeys.emplace_back(key, false);
}

void Keys::ReleaseAll()
{
    for (const int key : s_held)
        Release(key);
}

const std::string& Keys::typed() { return s_typed; }

void Keys::Type(std::string_view text)
{
    InputRecorder::Record("type", text);
    s_waitingText += text;
}

void Keys::NextFrame()
{
    s_typed = std::exchange(s_waitingText, {});
    s_down.clear();
    for (const auto& [key, isDown] : std::exchange(s_waitingKeys, {})) {
        if (!isDown)
            s_held.erase(key);
        else if (key && s_held.insert(key).second) // 0 is any key without a number
            s_down.insert(key);
    }
}
} // namespace engine
