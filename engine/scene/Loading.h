#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace engine {
// Prepares a thing and all that it names on a thread, so that the next Assets::Load of it is quick. What nobody has
// loaded by then is forgotten with this object. An unknown name is done at once.
class Loading {
public:
    Loading() = default;
    explicit Loading(std::string_view name);

    bool isDone() const;    // turns true at a frame's start only; stepped time waits there
    float progress() const; // 0 to 1
    void Finish();          // now, also half-way
private:
    struct State;
    std::shared_ptr<State> m_state;
};
} // namespace engine
