#pragma once
#include <string_view>

#include "engine/scene/SceneObject.h"

// Whether the clips of a template's props and machines are there, begin anew where they should turn for ever, and have the
// events that a machine's steps wait for: without them something stands still or comes late, and nobody says so. Faults go to
// the log.
void CheckClips(std::string_view path, const engine::SceneObject& node);
