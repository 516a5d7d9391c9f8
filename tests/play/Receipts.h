#pragma once
#include "framework/Engine.h"

namespace game {
// What the player has bought for money, and what has come of it, over all sessions of a test. Nothing may come that he hasn't
// confirmed, or come twice; what is missing has to come at the next start.
class Receipts : public engine::Object {
public:
    Receipts();

    void WatchStore(); // call it once the store asks him
    static int missing();
private:
    static void Add(int count);

    Ref<SceneObject> m_store;
};
} // namespace game
