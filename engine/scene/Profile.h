#pragma once
#include <map>
#include <string>
#include <string_view>

namespace engine {
// Where the time of frames goes. Each piece of work counts without those within it. Off, a piece costs one look at a
// flag.
struct Profile {
    static void Begin(); // anew
    static bool isOn() { return s_isOn; }
    static void EndFrame();
    static std::string Dearest(int count);        // over all frames since, and in the longest of them
    static std::map<std::string, double> Costs(); // milliseconds a frame, by the piece's name

    class Piece {
    public:
        explicit Piece(std::string_view name, std::string_view hook = {}) : m_isCounted(s_isOn)
        {
            if (m_isCounted)
                Enter(name, hook);
        }
        Piece(const Piece&) = delete;
        ~Piece()
        {
            if (m_isCounted)
                Leave();
        }
    private:
        bool m_isCounted;
    };
private:
    static void Enter(std::string_view name, std::string_view hook);
    static void Leave();

    static inline bool s_isOn = false;
};
} // namespace engine
