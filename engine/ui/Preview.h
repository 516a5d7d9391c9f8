#pragma once
#include <string_view>

namespace engine {
// Opens one template on a canvas of its own, with the values of its file and without what the game would make of it: to
// look at a panel without playing. False, with a log line, when there is none.
bool PreviewPanel(std::string_view name);
bool isPreviewing(); // then templates show their samples
} // namespace engine
