#pragma once
#include <cstdint>
#include <utility>

namespace engine {
// The number by which the graphics card knows one of its things. The thing goes with its owner, or with the window.
class CardId {
public:
    enum class Kind : std::uint8_t { Texture, Sampler, Frame, Store, Buffer, Array, Program, CornersPart, PixelsPart };

    CardId() = default; // none
    explicit CardId(Kind kind);
    CardId(CardId&& other) noexcept : m_kind(other.m_kind), m_id(std::exchange(other.m_id, 0)) {}
    CardId& operator=(CardId&& other) noexcept
    {
        std::swap(m_kind, other.m_kind);
        std::swap(m_id, other.m_id);
        return *this;
    }
    ~CardId();

    operator unsigned() const { return m_id; }
private:
    Kind m_kind = Kind::Texture;
    unsigned m_id = 0;
};
} // namespace engine
