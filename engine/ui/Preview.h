#pragma once
#include <string_view>

namespace engine {
// Opens one template on a canvas of its own, as it stands in its file: to look at a panel without playing. False, with
// a log line, when there is none.
bool PreviewPanel(std::string_view name);
} // namespace engine
