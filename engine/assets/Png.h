#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace engine {
// RGBA rows from the top. False, with a log line, when the file can't be written.
bool SavePng(const std::string& path, int width, int height, const std::vector<std::uint8_t>& pixels);
} // namespace engine
