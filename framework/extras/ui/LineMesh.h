#pragma once
#include "framework/extras/ui/MeshEffect.h"

namespace game {
enum class LineType { none, upperline, middleLine, underLine };

// Draws a line over, through or under each line of the text on its object, in the text's colour.
class LineMesh : public MeshEffect {
    COMPONENT(LineMesh, MeshEffect, type)
public:
    void SetType(LineType line);
    void ModifyMesh(engine::FlatMesh& mesh) const override;
private:
    LineType type = LineType::underLine;
};
} // namespace game
