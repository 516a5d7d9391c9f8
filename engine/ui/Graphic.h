#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/base/Rect.h"
#include "engine/render/UiPainter.h"
#include "engine/scene/Component.h"

namespace engine {
class RectTransform;

// What the look of a thing depends on, besides itself.
struct Surroundings {
    Rect rect; // its own
    float pixelsPerUnit = 1;
    Color ground{1}; // of the picture that it lies on
    int edition = 0; // of the atlas

    bool operator==(const Surroundings&) const = default;
};

// A second base of a component that bends what stands on the same object.
struct MeshModifier {
    virtual ~MeshModifier() = default;
    virtual void ModifyMesh(FlatMesh& mesh) const = 0;
};

// Something flat that is seen, or only touched: by itself it draws nothing, but catches taps.
class Graphic : public Component {
    COMPONENT(Graphic, Component, m_color, m_material, isTouched)
public:
    static constexpr float ANY_WIDTH = 1e6f;
    bool isTouched = true; // false: touches go through it

    Color color() const { return m_color; }
    void SetColor(Color color) { m_color = color; }
    void SetAlpha(float alpha) { m_color.a = alpha; }

    // How it is drawn, by a name that the UI's materials know; "" is plain. Inputs are its own.
    const std::string& material() const { return m_material; }
    void SetMaterial(std::string name);
    void SetInput(const char* name, Vec3 value);

    RectTransform& rect() const;
    virtual Vec2 wantedSize(float /*width*/) const { return Vec2(0); } // in a rectangle of this width
    virtual bool isHitAt(Vec2 /*local*/) const { return true; }        // of a point within its rectangle
    virtual bool isGround() const { return false; }                    // do texts on it take their outline from it?

    virtual void Redraw() { m_isMeshOld = true; } // after a change that it can't know of

    // ---- for whoever draws
    const FlatMesh& mesh(const Surroundings& around) const;
    std::optional<Color> shownColor; // instead of its own, as of a button that can't be pressed
    const std::map<std::string, Vec3>& inputs() const { return m_inputs; }
protected:
    void OnCreate() override { Redraw(); } // a pool has put its fields back
    // Lays out its letters or picture within the rectangle, white where the colour should show.
    virtual void Build(FlatMesh& /*mesh*/, const Surroundings& /*around*/) const {}
private:
    Color m_color{1};
    std::string m_material;
    std::map<std::string, Vec3> m_inputs;
    mutable FlatMesh m_mesh;
    mutable bool m_isMeshOld = true;
    mutable Surroundings m_builtFor;
};
} // namespace engine
