#pragma once
#include <algorithm>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "framework/Engine.h"
#include "framework/core/RandomHelper.h"

namespace game {
// Sounds that may stand for each other.
struct AudioClipData {
    std::vector<Asset<engine::AudioClip>> m_AudioClips;

    bool isEmpty() const { return m_AudioClips.empty(); }
    Asset<engine::AudioClip> Find(std::string_view name) const // empty when there is none
    {
        const auto found = std::ranges::find(m_AudioClips, name, &Asset<engine::AudioClip>::name);
        return found == m_AudioClips.end() ? nullptr : *found;
    }
    Asset<engine::AudioClip> GetRandomClip() const
    {
        return isEmpty() ? nullptr : m_AudioClips[std::size_t(RandomHelper::Range(0, int(m_AudioClips.size())))];
    }
    void AddAudioClip(const Asset<engine::AudioClip>& clip) // each name once
    {
        if (clip && !Find(clip.name()))
            m_AudioClips.push_back(clip);
    }
};
} // namespace game
