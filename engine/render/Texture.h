#pragma once
#include <cstdint>
#include <memory>

#include "engine/assets/Picture.h"
#include "engine/base/Math.h"
#include "engine/render/GlObject.h"

namespace engine {
// A texture on the graphics card. Usable only while a window is open.
class Texture {
public:
    enum class Format : std::uint8_t { Rgba, Grey, GreyAndGreen, Floats, Depth };
    enum class Filter : std::uint8_t { Nearest, Linear };
    enum class Wrap : std::uint8_t { Clamp, Repeat };

    Texture() = default; // none
    Texture(int width, int height, Format format, Filter filter = Filter::Linear, Wrap wrap = Wrap::Clamp);
    explicit Texture(const Picture& picture, Filter filter = Filter::Linear, Wrap wrap = Wrap::Clamp);

    // Uploaded once, and shared until the last owner is gone.
    static std::shared_ptr<const Texture> Of(const Asset<Picture>& picture);

    void Update(int x, int y, int width, int height, const void* pixels); // rows without gaps, the first one at y
    void Bind(int unit) const;
    explicit operator bool() const { return id() != 0; }
    unsigned id() const { return m_id; }
    int width() const { return m_width; }
    int height() const { return m_height; }
    Vec2 size() const { return {m_width, m_height}; }
private:
    GlObject m_id;
    int m_width = 0, m_height = 0;
    Format m_format = Format::Rgba;
};
} // namespace engine
