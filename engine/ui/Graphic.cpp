#include "engine/ui/Graphic.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"

namespace engine {
RectTransform& Graphic::rect() const { return object().FindOrAdd<RectTransform>(); }

void Graphic::SetMaterial(std::string name) { m_material = std::move(name); }

void Graphic::SetInput(const char* name, Vec3 value) { m_inputs[name] = value; }

// Rebuilt only if something has changed.
const FlatMesh& Graphic::mesh(const MeshContext& context) const
{
    static std::uint64_t s_revision = 0;
    if (m_isMeshOld || !(context == m_builtFor)) {
        m_mesh.quads.clear();
        m_mesh.texture = nullptr;
        Build(m_mesh, context);
        for (const auto& component : object().components())
            if (const auto* const modifier = dynamic_cast<const MeshModifier*>(component.get());
                modifier && component->isActive())
                modifier->ModifyMesh(m_mesh);
        m_mesh.revision = ++s_revision;
        m_isMeshOld = false;
        m_builtFor = context;
    }
    return m_mesh;
}
} // namespace engine
