#include "engine/ui/Materials.h"

#include "engine/card/Texts.h"
#include "engine/render/UiPainter.h"

namespace engine {
void AddMaterials()
{
    for (const char* const name : {"Grey", "CircleHole", "Wipe"})
        UiPainter::AddMaterial(name, card::TextOf({std::string(name) + "Effect"}));
}
} // namespace engine
