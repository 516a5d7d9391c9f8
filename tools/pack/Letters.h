#pragma once
#include <string>
#include <vector>

#include "engine/assets/PackWriter.h"

// Chinese has thousands of letters, and the game's texts a few hundred. Of all others only the places remain, which pack to
// nothing: a font for who waits for his first picture.
void EmptyUnreadLetters(std::string& font, const std::vector<engine::PackEntry>& texts);
