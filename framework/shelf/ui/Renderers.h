#pragma once
#include <string>

#include "engine/render/MeshRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "framework/Engine.h"

// Things of the world that change their looks by name. What has no such look keeps the one it has.
namespace game {
class AsyncSpriteRenderer : public Component {
    COMPONENT(AsyncSpriteRenderer, Component, m_SpriteName)
public:
    void Load(std::string_view sprite)
    {
        const Asset<engine::Sprite> next = engine::Assets::Load<engine::Sprite>(sprite);
        if (const Ref<engine::SpriteRenderer> renderer = object().Find<engine::SpriteRenderer>(); renderer && next)
            renderer->SetSprite(next);
    }
protected:
    void OnCreate() override { Load(m_SpriteName); }
private:
    std::string m_SpriteName;
};

class MeshUpdater : public Component {
    COMPONENT(MeshUpdater, Component)
public:
    void SetMesh(std::string_view model, std::string_view mesh) // one node of it, or "" for all
    {
        const Asset<engine::Model> next = engine::Assets::Load<engine::Model>(model);
        if (next && (mesh.empty() || next->find(mesh)))
            object().FindOrAdd<engine::MeshRenderer>().SetModel(next, mesh);
    }
};
} // namespace game
