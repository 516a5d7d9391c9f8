#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
struct Picture;

// RGBA rows from the top. False, with a log line, when the file can't be written.
bool SavePng(const std::string& path, int width, int height, const std::vector<std::uint8_t>& pixels);
bool SaveScreen(const std::string& path); // what the window has drawn but not shown yet

// A picture from outside, PNG or JPEG: null when it is neither, or has more pixels than allowed, before any is read.
std::unique_ptr<Picture> ReadForeignPicture(std::string_view file, int mostPixels);
} // namespace engine
