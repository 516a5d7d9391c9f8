#pragma once
#include <optional>
#include <string>

#include "engine/base/Json.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "framework/Engine.h"

// Change the look of objects by name. An unknown name changes nothing.
namespace game {
// Shaders by name: "Solid", "Leaf", "Ground", "Water" and "Belt" for models, and for UI elements those registered with
// UiPainter::AddMaterial, such as "Grey".
struct ShaderFinder {
    static bool FindShader(const std::string& name);           // whether there is one
    static bool FindShaderByFileName(const std::string& name); // the same, with an error line if there is none
    // Changes everything below it that supports the shader. Skinned figures, particles and elements of the other kind
    // stay as they are.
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

// Tint and texture offset of a model, from a file such as "models/Gold.json": {"tint": "#FFCC33"}.
struct MeshMaterial {
    engine::Color tint{1};
    Vec2 offset{0}; // of the texture
    RECORD(MeshMaterial, tint, offset)
};

class MeshUpdater : public Component {
    COMPONENT(MeshUpdater, Component)
public:
    void SetMesh(std::string_view model, std::string_view mesh); // one node of it, or "" for all
    void SetMaterial(std::string_view name);                     // resets the look if there is no such file
};
} // namespace game
