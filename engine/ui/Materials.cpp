#include "engine/ui/Materials.h"

#include "engine/render/ShaderText.h"
#include "engine/render/UiPainter.h"

namespace engine {
void AddMaterials()
{
    for (const char* const name : {"Grey", "Hole", "Wipe"})
        UiPainter::AddMaterial(name, ShaderText({std::string(name) + "Effect"}));
}
} // namespace engine
