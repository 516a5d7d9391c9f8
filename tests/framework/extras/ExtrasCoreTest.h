#pragma once
#include "framework/extras/Extras.h"
#include "tests/framework/core/CoreTest.h"

namespace game {
class ExtrasCoreTest : public CoreTest {
protected:
    ExtrasCoreTest() { RegisterExtrasTypes(); }
};
} // namespace game
