#pragma once
#include <optional>
#include <string>

#include "engine/base/Json.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "framework/Engine.h"

// Things of the world that change their looks by name. What has no such look keeps the one it has.
namespace game {
// Ways to draw by their names: "Solid", "Leaf", "Ground", "Water" and "Belt" for models, and for flat things those that
// UiPainter::AddMaterial has heard, such as "Grey".
struct ShaderFinder {
    static bool FindShader(const std::string& name);           // is there one?
    static bool FindShaderByFileName(const std::string& name); // the same, with an error when there isn't
    // For all below it that can be drawn so. Figures, particles and what is of the other kind stay as they are.
    static void SetShaderRecursively(SceneObject& object, const std::string& name);
};

class AsyncSpriteRenderer : public Component {
    COMPONENT(AsyncSpriteRenderer, Component, m_SpriteName)
public:
    void Load(std::string_view sprite);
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
    void SetMesh(std::string_view model, std::string_view mesh); // one node of it, or "" for all
    void SetMaterial(std::string_view name);                     // without such a file it looks as it was made
};
} // namespace game
