#pragma once
#include <string>
#include <vector>

#include "engine/assets/PackWriter.h"

// Empties all Chinese glyphs that the game's texts don't use, which are most of them. They compress to almost nothing,
// so the font arrives quickly in the web build.
void EraseUnusedGlyphs(std::string& font, const std::vector<engine::PackEntry>& texts);
