#pragma once

namespace engine {
void StartAnimation(); // its classes and its part in the frame
} // namespace engine
