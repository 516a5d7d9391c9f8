#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

// The files in engine/render/shaders, which the build embeds in the program.
namespace engine {
struct ShaderFile {
    std::string_view name, text; // without .glsl
};
const std::vector<ShaderFile>& ShaderFiles();
std::string ShaderText(std::initializer_list<std::string_view> names); // concatenated
} // namespace engine
