#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

// The files in engine/card/shaders, for graphics cards. Shader.cpp adds what they take for granted.
namespace engine::card {
struct Text {
    std::string_view name, text; // without .glsl
};
const std::vector<Text>& Texts();
std::string TextOf(std::initializer_list<std::string_view> names); // one after the other
} // namespace engine::card
