#pragma once
#include <string>
#include <vector>

#include "engine/assets/Clip.h"
#include "framework/Engine.h"

namespace game {
// The animation clips of one type of character.
class RoleAnimSO : public Component {
    COMPONENT(RoleAnimSO, Component, upperMask, idleClips, checkClips, walkClip, runClip, ridingClip, sitClip,
              harvestClip, chopWoodClip, chopRockClip)
public:
    const Asset<engine::Clip>& idleClip() const { return AnyOf(idleClips); }
    const Asset<engine::Clip>& checkClip() const { return AnyOf(checkClips); }

    std::vector<std::string> upperMask; // bones animated independently of the legs
    std::vector<Asset<engine::Clip>> idleClips, checkClips;
    Asset<engine::Clip> walkClip, runClip, ridingClip, sitClip;
    Asset<engine::Clip> harvestClip, chopWoodClip, chopRockClip; // the tool hits at 0.46 of a chop
private:
    static const Asset<engine::Clip>& AnyOf(const std::vector<Asset<engine::Clip>>& clips);
};
} // namespace game
