#pragma once
#include <map>
#include <string>
#include <string_view>

namespace engine {
// Measures where the time of frames is spent. The time of a scope excludes nested scopes. While profiling is off, a
// scope only checks a flag.
struct Profile {
    static void Begin(); // resets all measurements
    static bool isOn() { return s_isOn; }
    static void EndFrame();
    static std::string MostExpensive(int count);  // the most expensive scopes over all frames, and in the longest one
    static std::map<std::string, double> Costs(); // milliseconds per frame, by name of the scope

    class Scope {
    public:
        explicit Scope(std::string_view name, std::string_view hook = {}) : m_isCounted(s_isOn)
        {
            if (m_isCounted)
                Enter(name, hook);
        }
        Scope(const Scope&) = delete;
        ~Scope()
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
