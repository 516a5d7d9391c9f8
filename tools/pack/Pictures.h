#pragma once
#include <vector>

#include "engine/assets/PackWriter.h"

// The pictures as WebP, under the same names: less than half as large, and nobody sees it.
void ShrinkPictures(std::vector<engine::PackEntry>& entries);
