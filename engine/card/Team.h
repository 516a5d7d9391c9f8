#pragma once
#include <functional>

namespace engine::card {
// One thread for each core, for work that is shared out in small pieces. Run returns when all are done.
struct Team {
    static void Run(int pieces, const std::function<void(int piece)>& work);
};
} // namespace engine::card
