#include "engine/animation/LimbSolver.h"

#include "engine/animation/Animator.h"

namespace engine {
void LimbSolver::OnEnable()
{
    if (const Ref<Animator> animator = object().FindAbove<Animator>())
        animator->Add(*this);
}
} // namespace engine
