#pragma once

namespace engine {
void StartAnimation(); // registers its components and its stages of the frame
} // namespace engine
