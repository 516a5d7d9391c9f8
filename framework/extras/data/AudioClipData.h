#pragma once
#include <algorithm>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "framework/Engine.h"
#include "framework/core/Helper.h"
#include "framework/core/RandomHelper.h"

namespace game {
// Interchangeable variants of a sound.
struct AudioClipData {
    std::vector<Asset<engine::AudioClip>> m_AudioClips;

    bool isEmpty() const { return m_AudioClips.empty(); }
    Asset<engine::AudioClip> Find(std::string_view name) const // null if there is none
    {
        const auto found = std::ranges::find(m_AudioClips, name, &Asset<engine::AudioClip>::name);
        return found == m_AudioClips.end() ? nullptr : *found;
    }
    Asset<engine::AudioClip> GetRandomClip() const { return isEmpty() ? nullptr : PickOne(m_AudioClips); }
    void SortAsFileName() // by the number after the last "_"; names without one come first
    {
        std::ranges::stable_sort(m_AudioClips, {}, [](const Asset<engine::AudioClip>& clip) {
            const std::string& name = clip.name();
            const std::size_t mark = name.rfind('_');
            return mark == name.npos ? -1 : Helper::String2Int(name.substr(mark + 1));
        });
    }
    void AddAudioClip(const Asset<engine::AudioClip>& clip) // each name once
    {
        if (clip && !Find(clip.name()))
            m_AudioClips.push_back(clip);
    }
};
} // namespace game
