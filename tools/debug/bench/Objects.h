#pragma once

namespace bench {
void RunObjects(); // the load "objects": 10,000 that move themselves
void RunTweens();  // and "tweens": 2,000 at once
} // namespace bench
