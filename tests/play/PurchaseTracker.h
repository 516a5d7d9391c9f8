#pragma once
#include "framework/Engine.h"

namespace game {
// Counts purchases for real money and their deliveries over all sessions of a test. Nothing may be delivered twice or
// without a confirmed purchase, and missing goods must be delivered at the next start.
class PurchaseTracker : public engine::Object {
public:
    PurchaseTracker();

    void WatchStore();    // call it before each tap, so that purchases are counted
    static int missing(); // purchases that haven't been delivered yet
private:
    static void Add(int count);

    Ref<SceneObject> m_store;
};
} // namespace game
