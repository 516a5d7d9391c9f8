#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
struct Picture;

// Writes RGBA rows from the top. Logs an error and returns false if the file can't be written.
bool SavePng(const std::string& path, int width, int height, const std::vector<std::uint8_t>& pixels);
bool SaveScreen(const std::string& path); // the frame that is drawn, but not shown yet

// Reads an external PNG, JPEG or WebP. Null for anything else, or if it has too many pixels, which is checked first.
std::unique_ptr<Picture> ReadExternalPicture(std::string_view file, int mostPixels);
} // namespace engine
