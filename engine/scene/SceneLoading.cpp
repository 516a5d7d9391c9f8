#include "engine/scene/SceneLoading.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "engine/scene/SceneRoots.h"
#include "engine/scene/Template.h"

namespace engine {
struct SceneLoading::State {
    std::string name;
    SceneMode mode = SceneMode::Single;
    Loading loading;
    bool isHeld = false, isDone = false;
    Ref<SceneObject> root;

    void Enter()
    {
        isDone = true;
        root = Scene::Load(name, mode);
        loading = {};
    }
};

static auto& Waiting()
{
    static auto& waiting = *new std::vector<std::shared_ptr<void>>;
    return waiting;
}

bool SceneLoading::isDone() const { return !m_state || m_state->isDone; }
Ref<SceneObject> SceneLoading::root() const { return m_state ? m_state->root : nullptr; }

float SceneLoading::progress() const { return isDone() ? 1 : m_state->loading.progress() * 0.9f; }

void SceneLoading::SetHeld(bool isHeld)
{
    if (m_state)
        m_state->isHeld = isHeld;
}

void SceneLoading::Finish()
{
    if (isDone())
        return;
    m_state->loading.Finish();
    m_state->Enter();
}

void SceneLoading::AddReadyScenes()
{
    const auto waiting = Waiting(); // hooks of the new scene may start loading others
    for (const auto& loading : waiting)
        if (auto& state = *static_cast<State*>(loading.get()); !state.isDone && !state.isHeld && state.loading.isDone())
            Guard("loading " + state.name, [&state] { state.Enter(); });
    std::erase_if(Waiting(), [](const auto& loading) { return static_cast<const State*>(loading.get())->isDone; });
}

void SceneLoading::Clear() { Waiting().clear(); }

SceneLoading Scene::LoadInBackground(std::string_view name, SceneMode mode)
{
    auto state = std::make_shared<SceneLoading::State>();
    state->name = name;
    state->mode = mode;
    state->loading = Loading(name);
    Waiting().push_back(state);
    return SceneLoading(std::move(state));
}

Ref<SceneObject> Scene::Load(std::string_view name, SceneMode mode)
{
    const Asset<Template> original = Assets::Load<Template>(name);
    if (!original)
        return nullptr;
    if (mode == SceneMode::Single)
        for (const Ref<SceneObject>& root : roots())
            if (root && !root->outlivesScenes())
                root->Destroy();
    SceneObject& scene = Instantiate(original);
    scene.SetName(std::string(name));
    return scene;
}

Ref<SceneObject> Scene::Loaded(std::string_view name)
{
    const auto& all = SceneRoots::all();
    const auto found = std::ranges::find(all, name, &SceneObject::name);
    return found == all.end() ? nullptr : Ref<SceneObject>(*found);
}

bool Scene::Unload(std::string_view name)
{
    const Ref<SceneObject> scene = Loaded(name);
    if (scene)
        scene->Destroy();
    return bool(scene);
}
} // namespace engine
