#pragma once
#include <string_view>

#include "engine/scene/SceneObject.h"

// Checks the clips of a template's props and machines: whether they exist, loop where they have to, and have the events
// that a machine's steps wait for. Otherwise something would stand still or appear late without any message. Faults are
// logged.
void CheckClips(std::string_view path, const engine::SceneObject& node);
