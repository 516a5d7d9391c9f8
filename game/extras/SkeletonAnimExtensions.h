#pragma once
#include <string_view>

#include "engine/animation/ClipPlayer.h"
#include "framework/Engine.h"

namespace game {
// Helpers to play an animation clip with callbacks for its end and its events.
struct SkeletonAnimExtensions {
    static void PlayAnim(engine::ClipPlayer& skeleton, std::string_view name, bool loop, Run<> over = {});
    // mark: index of the clip's event. A looping clip calls back in each round.
    static void PlayAnimWithKeyEvt(engine::ClipPlayer& skeleton, std::string_view name, bool loop, int mark,
                                   Run<> passed, Run<> over = {});
    // Shows only this child of the node "Skins". Returns false if there is no such child.
    static bool ChangeSkin(const SceneObject& skeleton, std::string_view skin);
};
} // namespace game
