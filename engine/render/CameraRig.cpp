#include "engine/render/CameraRig.h"

#include <algorithm>

namespace engine {
static std::vector<Ref<CameraRig>>& Rigs() // the most recent one is last
{
    static auto& rigs = *new std::vector<Ref<CameraRig>>;
    return rigs;
}

void CameraRig::OnEnable() { TakeControl(); }
void CameraRig::OnDisable() { std::erase(Rigs(), Ref<CameraRig>(*this)); }

void CameraRig::TakeControl()
{
    std::erase(Rigs(), Ref<CameraRig>(*this));
    if (isActive())
        Rigs().push_back(*this);
}

void CameraRig::Run(float)
{
    std::erase_if(Rigs(), [](const Ref<CameraRig>& rig) { return !rig; });
    const Ref<Camera> camera = Camera::Main();
    if (Rigs().empty() || !camera)
        return;
    CameraRig& leader = **std::max_element(Rigs().rbegin(), Rigs().rend(),
                                           [](const auto& a, const auto& b) { return a->priority < b->priority; });
    SceneObject& rig = leader.object();
    if (leader.target)
        rig.SetPosition(leader.target->position() + leader.offset + leader.detour);
    camera->fieldOfView = leader.fieldOfView;
    camera->background = leader.background;
    if (&camera->object() == &rig)
        return;
    camera->object().SetPosition(rig.position());
    camera->object().SetRotation(rig.rotation());
}
} // namespace engine
