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
// Use() waits for it, logs its errors, and runs the setup, which sets constant uniforms.
class Shader {
public:
    using Setup = std::function<void(const Shader&)>;

    Shader() = default; // none
    Shader(std::string name, std::string_view vertex, std::string_view fragment, Setup setup = {},
           std::string_view defines = "");

    void Use() const;
    void BindBlock(const char* block, int binding) const; // of uniforms that several programs share

    // For the program in use. Uniforms that it doesn't have are ignored.
    void Set(const char* uniform, int value) const; // also the unit of a texture
    void Set(const char* uniform, float value) const;
    void Set(const char* uniform, Vec2 value) const;
    void Set(const char* uniform, Vec3 value) const;
    void Set(const char* uniform, Vec4 value) const;
    void Set(const char* uniform, const Mat4& value) const;
    void Set(const char* uniform, const glm::mat3& value) const;
    void Set(const char* uniform, const std::vector<Vec2>& values) const;
private:
    int location(const char* uniform) const;
    void Finish() const;

    std::string m_name;
    GlObject m_id;
    mutable std::array<GlObject, 2> m_parts; // until Finish
    mutable Setup m_setup;
    mutable std::vector<std::pair<std::string, int>> m_locations;
};
} // namespace engine
