#pragma once

namespace bench {
void RunObjects(); // load "objects": 10,000 objects that move themselves
void RunTweens();  // load "tweens": 2,000 tweens at once
} // namespace bench
