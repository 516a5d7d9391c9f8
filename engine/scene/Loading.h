#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace engine {
// Prepares an asset and everything it names on a thread, so that the next Assets::Load of it is fast. Assets that
// haven't been loaded when this object is destroyed are discarded. For an unknown name, there is nothing to do.
class Loading {
public:
    Loading() = default;
    explicit Loading(std::string_view name);

    bool isDone() const;    // only changes at the start of a frame; stepped time waits there
    float progress() const; // 0 to 1
    void Finish();          // blocks until it is done
private:
    struct State;
    std::shared_ptr<State> m_state;
};
} // namespace engine
