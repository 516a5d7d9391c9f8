#pragma once

namespace engine {
// Since the last call, which every frame makes. A device whose lid is closed sleeps without a word to the game: only the
// calendar has moved on.
bool HasSlept();
} // namespace engine
