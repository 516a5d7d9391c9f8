#pragma once
#include <string_view>

#include "engine/animation/ClipPlayer.h"
#include "framework/Engine.h"

namespace game {
// Clips of a thing in one line, with calls for their end and their marks.
struct SkeletonAnimExtensions {
    static void PlayAnim(engine::ClipPlayer& skeleton, std::string_view name, bool loop, Run<> over = {});
    // A clip's marks have numbers; a looping one calls in each round.
    static void PlayAnimWithKeyEvt(engine::ClipPlayer& skeleton, std::string_view name, bool loop, int mark,
                                   Run<> passed, Run<> over = {});
    // Shows this one of the parts below the node "Skins", and none of the others. False: there is none of that name.
    static bool ChangeSkin(const SceneObject& skeleton, std::string_view skin);
};
} // namespace game
