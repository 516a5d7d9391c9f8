#pragma once
#include "engine/ui/Graphic.h"
#include "framework/Engine.h"

namespace game {
enum class LineType { none, upperline, middleLine, underLine };

// Draws a line over, through or under each line of the text on its object, in the text's colour.
class LineMesh : public Component, public engine::MeshModifier {
    COMPONENT(LineMesh, Component, type)
public:
    void SetType(LineType line);
    void ModifyMesh(engine::FlatMesh& mesh) const override;
protected:
    void OnEnable() override { Redraw(); }
    void OnDisable() override { Redraw(); }
private:
    void Redraw() const;

    LineType type = LineType::underLine;
};
} // namespace game
