#pragma once
#include <vector>

#include "framework/Engine.h"

namespace game {
// A flatbed car that is loaded with products, one after the other.
class HometownProdCarCtrller : public Component {
    COMPONENT(HometownProdCarCtrller, Component, m_ProdObjs)
public:
    void LoadNewCar(); // empties it
    bool AddNewProd(); // false once it is full
private:
    std::vector<Ref<SceneObject>> m_ProdObjs;
    std::size_t m_Current = 0;
};

// The workshops of the hometown. Each map has its own, and cars that collect the products.
class HometownProdCtrller : public Component {
    COMPONENT(HometownProdCtrller, Component, m_ObjDeliverCars, m_ObjProdRoots)
protected:
    void OnStart() override;
private:
    Routine SendCars(Ref<HometownProdCarCtrller> car);

    std::vector<Ref<HometownProdCarCtrller>> m_ObjDeliverCars;
    std::vector<Ref<SceneObject>> m_ObjProdRoots;
};
} // namespace game
