#include "tools/debug/bench/Triggers.h"

#include "engine/base/Clock.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Frame.h"
#include "engine/scene/SceneObject.h"
#include "tools/debug/bench/Steps.h"

namespace bench {
namespace {
using engine::SceneObject, engine::Vec3;

double s_time = 0;
int s_events = 0;

class Wanderer : public engine::Component {
    COMPONENT(Wanderer, engine::Component)
public:
    int number = 0;
protected:
    void OnStep(float) override
    {
        object().SetPosition({38 * std::sin(.31 * s_time + number), 0, 18 * std::sin(.47 * s_time + 2 * number)});
    }
};

class EventCounter : public engine::Component {
    COMPONENT(EventCounter, engine::Component)
protected:
    void OnTriggerEnter(engine::Collider&) override { ++s_events; }
    void OnTriggerExit(engine::Collider&) override { ++s_events; }
};
} // namespace

void RunTriggers()
{
    engine::StartPhysics();
    engine::Classes<engine::Component>::Add<Wanderer, EventCounter>();
    engine::Frame::SetStepped(true);
    for (int i = 0; i < 50; ++i) {
        SceneObject& object = SceneObject::Create("wanderer");
        object.Add<engine::CapsuleCollider>().SetSize(.4f, 1.8f);
        object.Add<engine::Body>();
        object.Add<Wanderer>().number = i;
    }
    for (int i = 0; i < 200; ++i) {
        SceneObject& object = SceneObject::Create("zone");
        object.SetPosition({i % 20 * 4 - 38, 0, i / 20 * 4 - 18});
        auto& box = object.Add<engine::BoxCollider>();
        box.SetSize(Vec3(2));
        box.SetTrigger(true);
        object.Add<EventCounter>();
    }
    CountSteps(
        [](int step) {
            s_time = step / 60.;
            engine::Frame::Run(engine::Clock::STEP_MICROS); // one physics step a frame
        },
        &s_events);
    engine::Frame::Reset();
}
} // namespace bench
