#include "app/Showcase.h"

#include <cmath>

#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/LimbSolver.h"
#include "engine/base/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/CameraRig.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEffect.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Template.h"
#include "engine/ui/Preview.h"
#include "game/start/Game.h"

using namespace engine;

namespace {
// Plays a clip, and walks there and back when it has somewhere to go.
class Stroller : public Component {
    COMPONENT(Stroller, Component, clip, goods, pieces, to, begin)
protected:
    void OnStart() override
    {
        m_from = object().localPosition();
        const Ref<MeshRenderer> body = object().Find<MeshRenderer>();
        Animator& animator = object().FindOrAdd<Animator>();
        animator.SetSkeleton(Assets::Load<Skeleton>(body->shown().name()));
        animator.Play(0, Assets::Load<Clip>(clip));
        const Ref<SceneObject> back = object().FindChild("Stack");
        for (int i = 0; back && !goods.empty() && i < pieces; ++i) {
            SceneObject& piece = SceneObject::Create(goods, back);
            piece.SetLocalPosition({0, 0.27f * float(i), 0});
            piece.Add<MeshRenderer>().SetModel(Assets::Load<Model>(goods));
        }
    }
    void OnFrame(float seconds) override
    {
        if (to == Vec3(0))
            return;
        const float length = glm::distance(m_from, to);
        begin = std::fmod(begin + seconds * (clip == "run" ? 4.0f : 1.5f), 2 * length);
        const bool isOnWay = begin < length;
        const Vec3 way = (isOnWay ? to - m_from : m_from - to) / length;
        object().SetLocalPosition((isOnWay ? m_from : to) + way * std::fmod(begin, length));
        object().SetLocalAngles({0, Yaw(way), 0});
    }
private:
    std::string clip, goods;
    int pieces = 0;
    Vec3 to{0}, m_from{0};
    float begin = 0; // how far it has gone already
};

// Runs the belts of a machine.
class Conveyor : public Component {
    COMPONENT(Conveyor, Component)
protected:
    void OnStart() override
    {
        for (const Ref<MeshRenderer>& renderer : object().FindAllBelow<MeshRenderer>())
            if (renderer->shownNode().starts_with("Belt"))
                m_belts.push_back(renderer);
    }
    void OnFrame(float) override
    {
        for (const Ref<MeshRenderer>& belt : m_belts)
            belt->SetTextureOffset({float(std::fmod(Clock::scaled() * 0.5, 64)), 0});
    }
private:
    std::vector<Ref<MeshRenderer>> m_belts;
};

// A paved place for things to stand on.
class Plaza : public Component {
    COMPONENT(Plaza, Component, corner, tiles, size)
protected:
    void OnStart() override
    {
        auto mesh = std::make_shared<Mesh>();
        constexpr float STEP = 1 / 256.0f;
        const auto length = std::int16_t(size / STEP);
        for (int i = 0; i < int(tiles.x * tiles.y); ++i) {
            const int x = i % int(tiles.x), z = i / int(tiles.x);
            const std::uint8_t shade = (x + z) % 2 ? 232 : 224;
            const auto base = std::uint32_t(mesh->corners.size());
            for (int k = 0; k < 4; ++k)
                mesh->corners.push_back(
                    {.place = {std::int16_t((x + k % 2) * length), 0, std::int16_t((z + k / 2) * length)},
                     .normal = {0, 127, 0},
                     .color = {shade, std::uint8_t(shade - 10), std::uint8_t(shade - 34)}});
            for (const std::uint32_t k : {0u, 2u, 1u, 1u, 2u, 3u})
                mesh->indices.push_back(base + k);
        }
        auto model = std::make_unique<Model>(Model::StandIn());
        const Vec3 middle(tiles.x * size / 2, 0, tiles.y * size / 2);
        model->parts = {{.surface = Surface::Ground,
                         .count = std::uint32_t(mesh->indices.size()),
                         .step = STEP,
                         .middle = middle,
                         .radius = glm::length(middle)}};
        model->mesh = std::move(mesh);
        object().SetPosition({corner.x, 0, corner.y});
        object().Add<MeshRenderer>().SetModel(Asset<Model>::Own("plaza", std::move(model)));
    }
private:
    Vec2 corner{0}, tiles{1};
    float size = 1;
};

// Stands at one view after the other.
class Tour : public Component {
    COMPONENT(Tour, Component, views)
protected:
    void OnFrame(float) override
    {
        constexpr double STAY = 2; // seconds
        if (!views.empty())
            object().SetPosition(views[std::size_t(Clock::scaled() / STAY) % views.size()]);
    }
private:
    std::vector<Vec3> views;
};
} // namespace

void RegisterShowcaseTypes() { Classes<Component>::Add<Stroller, Conveyor, Plaza, Tour>(); }

void ShowScene(const std::string& name)
{
    game::RegisterGame();
    RegisterShowcaseTypes();
    SceneObject& stage = SceneObject::Create("stage");
    stage.SetActive(false);
    if (const auto scene = Assets::Load<Template>(name))
        Instantiate(scene, stage);
    KeepOnly<Camera, CameraRig, MeshRenderer, SpriteRenderer, LineRenderer, ParticleEffect, Animator, ClipPlayer,
             Stroller, Conveyor, Plaza, Tour>(stage);
    stage.SetActive(true);
    if (!Camera::Main())
        if (const auto view = Assets::Load<Template>("Start"))
            Instantiate(view);
}
