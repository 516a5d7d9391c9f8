#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/Model.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class GpuModel;

// Shows a model, or only the meshes of one of its nodes, at its object's transform. Renderers of the same model share
// draw calls, and static ones cost nothing. Does nothing without a window.
class MeshRenderer : public Component {
    COMPONENT(MeshRenderer, Component, model, node, tint, offset)
public:
    ~MeshRenderer() override;

    void SetModel(const Asset<Model>& model, std::string_view node = {}); // an empty node: the whole model
    const Asset<Model>& shown() const { return model; }
    const std::string& shownNode() const { return node; }

    // These affect only this renderer.
    void SetTint(Color color);           // multiplied with the model's colours
    void SetTextureOffset(Vec2 texture); // moves a belt's stripes; 1 is one unit of length
    void SetFeet(Vec3 place);            // plants near these feet lean away from them
    static constexpr Vec3 NO_FEET{0};
    Color color() const { return tint; }
    float beltOffset() const { return offset.x; }
    Vec3 feet() const { return m_feet; }

    GpuModel* gpuModel() const { return m_gpuModel.get(); } // null while it isn't shown
    bool isCarried() const { return bool(m_poser); }        // by a figure, or is one itself
    const std::vector<JointMatrix>* Palette() const;        // of the figure's PoseSource; null without one
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    void Register();
    void Unregister();
    template <class T> void Change(T& look, const T& next);

    Asset<Model> model;
    std::string node;
    Color tint{1};
    Vec2 offset{0};
    Vec3 m_feet = NO_FEET;
    std::shared_ptr<GpuModel> m_gpuModel; // while it is shown
    Ref<Component> m_poser;
    PoseSource* m_pose = nullptr; // PoseSource interface of the same component
};
} // namespace engine
