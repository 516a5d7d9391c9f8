#include "game/hometown/HometownProdCtrller.h"

#include "engine/tween/Tween.h"
#include "framework/core/RandomHelper.h"
#include "game/entities/EngineSound.h"
#include "game/records/WorldInfoMgr.h"

namespace game {
using engine::MoveLocalTo, engine::Seconds;

void HometownProdCarCtrller::LoadNewCar()
{
    m_Current = 0;
    for (const Ref<SceneObject>& product : m_ProdObjs)
        product->SetActive(false);
}

bool HometownProdCarCtrller::AddNewProd()
{
    if (m_Current < m_ProdObjs.size())
        m_ProdObjs[m_Current++]->SetActive(true);
    return m_Current < m_ProdObjs.size();
}

void HometownProdCtrller::OnStart()
{
    const auto map = std::size_t(WorldInfoMgr::data().mapData.mapIndex);
    for (std::size_t i = 0; i < m_ObjProdRoots.size(); ++i)
        m_ObjProdRoots[i]->SetActive(i == map);
    if (map < m_ObjDeliverCars.size())
        SendCars(m_ObjDeliverCars[map]);
}

Routine HometownProdCtrller::SendCars(Ref<HometownProdCarCtrller> car)
{
    constexpr Vec3 FROM{0, 0, 5}, HERE{0}, AWAY{0, 0, -20};
    constexpr float NEAR = 12, FAR = 26; // metres; sounds are heard from the centre of the town
    EngineSound motor;
    const Ref<SceneObject> object = car->object();
    object->SetActive(false);
    co_await Seconds(float(RandomHelper::Range(3, 7)));
    for (;;) {
        const double next = Clock::scaled() + RandomHelper::Range(15, 25);
        car->LoadNewCar();
        object->SetLocalPosition(FROM);
        object->SetActive(true);
        motor.Run(*object, NEAR, FAR);
        co_await MoveLocalTo(object, HERE, 3);
        motor.Pause();
        do {
            co_await Seconds(1);
        } while (car->AddNewProd());
        motor.Run(*object, NEAR, FAR);
        co_await MoveLocalTo(object, AWAY, 5);
        motor.Pause();
        co_await Seconds(float(std::max(0.0, next - Clock::scaled())));
    }
}
} // namespace game
