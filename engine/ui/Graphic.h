#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/base/Rect.h"
#include "engine/render/UiPainter.h"
#include "engine/scene/Component.h"

namespace engine {
class RectTransform;

// Everything that a graphic's mesh depends on, besides the graphic itself.
struct MeshContext {
    Rect rect; // of the graphic
    float pixelsPerUnit = 1;
    Color background{1}; // colour of the picture below it
    int revision = 0;    // of the atlas

    bool operator==(const MeshContext&) const = default;
};

// A second base class of components that modify the mesh of the graphic on the same object.
struct MeshModifier {
    virtual ~MeshModifier() = default;
    virtual void ModifyMesh(FlatMesh& mesh) const = 0;
};

// Base class of visible flat objects. By itself it draws nothing, but still takes taps.
class Graphic : public Component {
    COMPONENT(Graphic, Component, m_color, m_material, takesTouches)
public:
    static constexpr float ANY_WIDTH = 1e6f;
    bool takesTouches = true; // false: touches go through it

    Color color() const { return m_color; }
    void SetColor(Color color) { m_color = color; }
    void SetAlpha(float alpha) { m_color.a = alpha; }

    // The name of a material, see Materials.h; "" is plain. Inputs are set per graphic.
    const std::string& material() const { return m_material; }
    void SetMaterial(std::string name);
    void SetInput(const char* name, Vec3 value);

    RectTransform& rect() const;
    virtual Vec2 wantedSize(float /*width*/) const { return Vec2(0); } // in a rectangle of this width
    virtual bool isHitAt(Vec2 /*local*/) const { return true; }        // called for points within its rectangle
    virtual bool isTextBackground() const { return false; }            // texts on it derive their outline from it

    virtual void Redraw() { m_isMeshOld = true; } // after a change that it can't detect

    // ---- for drawing
    const FlatMesh& mesh(const MeshContext& context) const;
    std::optional<Color> shownColor; // replaces its own, for example for disabled buttons
    const std::map<std::string, Vec3>& inputs() const { return m_inputs; }
protected:
    void OnCreate() override { Redraw(); } // the fields of a pooled object have been reset
    // Adds its letters or picture within the rectangle, in white where the graphic's colour should apply.
    virtual void Build(FlatMesh& /*mesh*/, const MeshContext& /*context*/) const {}
private:
    Color m_color{1};
    std::string m_material;
    std::map<std::string, Vec3> m_inputs;
    mutable FlatMesh m_mesh;
    mutable bool m_isMeshOld = true;
    mutable MeshContext m_builtFor;
};
} // namespace engine
