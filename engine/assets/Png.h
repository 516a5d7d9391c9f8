#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
struct Picture;

// These write RGBA rows from the top. They log an error and return false if the file can't be written.
bool SavePng(const std::string& path, int width, int height, const std::vector<std::uint8_t>& pixels);
bool SaveJpeg(const std::string& path, int width, int height, const std::vector<std::uint8_t>& pixels);
bool SaveScreen(const std::string& path); // the frame that is drawn, but not shown yet

// Reads an external PNG, JPEG or WebP. Null for anything else, or if it has too many pixels, which is checked first.
std::unique_ptr<Picture> ReadExternalPicture(std::string_view file, int mostPixels);
} // namespace engine
