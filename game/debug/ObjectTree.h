#pragma once
#include <string>
#include <string_view>

namespace game {
// The first object of that name and everything below it, with all registered fields; or the current state of a saved
// document, such as WorldData. Without a name: all objects, two levels deep. "" if nothing has this name.
std::string ObjectTree(std::string_view name);
} // namespace game
