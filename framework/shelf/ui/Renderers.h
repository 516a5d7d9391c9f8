#pragma once
#include <string>

#include "engine/base/Json.h"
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

// How a model is coloured beyond its own picture, as a file such as "models/Gold.json" says: {"tint": "#FFCC33"}.
struct MeshMaterial {
    engine::Color tint{1};
    Vec2 offset{0}; // of its picture
    RECORD(MeshMaterial, tint, offset)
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
    void SetMaterial(std::string_view name) // without such a file it looks as it was made
    {
        MeshMaterial material;
        if (const auto text = engine::Pack::Read(engine::Pack::Find(name, ".json")))
            engine::ReadJson(*text, material);
        if (const Ref<engine::MeshRenderer> renderer = object().Find<engine::MeshRenderer>()) {
            renderer->SetTint(material.tint);
            renderer->SetTextureOffset(material.offset);
        }
    }
};
} // namespace game
