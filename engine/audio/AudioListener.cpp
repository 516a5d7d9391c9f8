#include "engine/audio/AudioListener.h"

#include <algorithm>

namespace engine {
static std::vector<Ref<AudioListener>>& All()
{
    static auto& all = *new std::vector<Ref<AudioListener>>;
    return all;
}

void AudioListener::OnEnable()
{
    std::erase_if(All(), [this](const Ref<AudioListener>& other) { return !other || other.get() == this; });
    All().push_back(*this);
}

Ref<AudioListener> AudioListener::current()
{
    for (auto listener = All().rbegin(); listener != All().rend(); ++listener)
        if (*listener && (*listener)->isActive())
            return *listener;
    return nullptr;
}
} // namespace engine
