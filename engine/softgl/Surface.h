#pragma once
#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <memory>

namespace engine::softgl {
enum class Format : std::uint8_t { Rgba, Grey, GreyAndGreen, Floats, Depth, Stencil };

// Texels in memory, lowest row first. The memory isn't touched before it is used, so an unused surface costs nothing.
class Surface {
public:
    static constexpr std::size_t SIZES[] = {4, 1, 2, 16, 4, 1}; // bytes per texel; depths are stored as floats
    Surface() = default;                                        // none
    Surface(Format format, int width, int height)
        : m_format(format), m_width(width), m_height(height),
          m_texels(static_cast<std::byte*>(
              std::calloc(std::size_t(width) * std::size_t(height) * SIZES[int(format)] + PADDING, 1)))
    {}

    explicit operator bool() const { return bool(m_texels); }
    Format format() const { return m_format; }
    int width() const { return m_width; }
    int height() const { return m_height; }
    template <class T> T* row(int y) const
    {
        return reinterpret_cast<T*>(m_texels.get() + std::size_t(y) * std::size_t(m_width) * SIZES[int(m_format)]);
    }
private:
    static constexpr std::size_t PADDING = 64; // bytes that may be read beyond the last texel
    struct Free {
        void operator()(std::byte* texels) const { std::free(texels); }
    };
    Format m_format = Format::Rgba;
    int m_width = 0, m_height = 0;
    std::unique_ptr<std::byte[], Free> m_texels;
};

// A surface as a shader reads it, with the settings of its sampler.
struct BoundTexture {
    const Surface* surface = nullptr;
    bool isLinear = true, repeats = false;
};
} // namespace engine::softgl
