#include "engine/audio/AudioListener.h"

#include <algorithm>

namespace engine {
static std::vector<Ref<AudioListener>>& Listeners()
{
    static auto& all = *new std::vector<Ref<AudioListener>>;
    return all;
}

void AudioListener::OnEnable()
{
    std::erase_if(Listeners(), [this](const Ref<AudioListener>& other) { return !other || other.get() == this; });
    Listeners().push_back(*this);
}

Ref<AudioListener> AudioListener::current()
{
    for (auto listener = Listeners().rbegin(); listener != Listeners().rend(); ++listener)
        if (*listener && (*listener)->isActive())
            return *listener;
    return nullptr;
}
} // namespace engine
