#pragma once
#include <vector>

#include "engine/assets/PackWriter.h"

// Converts the pictures to WebP under the same names, which more than halves their size without a visible difference.
void ShrinkPictures(std::vector<engine::PackEntry>& entries);
