#pragma once
#include <array>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Math.h"
#include "engine/render/GlObject.h"

namespace engine {
// A shader program in GLSL ES 3.00, without its #version line. The driver compiles it in the background. Only the first
// Use() waits for it, logs its errors, and runs the setup, which sets constant inputs.
class Shader {
public:
    using Setup = std::function<void(const Shader&)>;

    Shader() = default; // none
    Shader(std::string name, std::string_view vertex, std::string_view fragment, Setup setup = {},
           std::string_view defines = "");

    void Use() const;
    void BindBlock(const char* block, int place) const; // of uniforms that several programs share

    // For the program in use. Inputs that the program doesn't have are ignored.
    void Set(const char* input, int value) const; // also the unit of a texture
    void Set(const char* input, float value) const;
    void Set(const char* input, Vec2 value) const;
    void Set(const char* input, Vec3 value) const;
    void Set(const char* input, Vec4 value) const;
    void Set(const char* input, const Mat4& value) const;
    void Set(const char* input, const glm::mat3& value) const;
    void Set(const char* input, const std::vector<Vec2>& values) const;
private:
    int place(const char* input) const;
    void Finish() const;

    std::string m_name;
    GlObject m_id;
    mutable std::array<GlObject, 2> m_parts; // until Finish
    mutable Setup m_setup;
    mutable std::vector<std::pair<std::string, int>> m_places;
};
} // namespace engine
