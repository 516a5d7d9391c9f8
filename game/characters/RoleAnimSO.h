#pragma once
#include <vector>

#include "engine/assets/Clip.h"
#include "framework/Engine.h"

namespace game {
// The clips of one kind of character.
class RoleAnimSO : public Component {
    COMPONENT(RoleAnimSO, Component, idleClips, walkClip, runClip)
public:
    const Asset<engine::Clip>& idleClip() const; // any of them

    std::vector<Asset<engine::Clip>> idleClips;
    Asset<engine::Clip> walkClip, runClip;
};
} // namespace game
