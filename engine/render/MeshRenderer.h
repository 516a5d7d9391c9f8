#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/Model.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class CardModel;

// Shows a model at its object's place, or only what hangs on one of its nodes. Equal ones share a draw call, and still
// ones cost nothing. Without a window it does nothing.
class MeshRenderer : public Component {
    COMPONENT(MeshRenderer, Component, model, node, tint, offset)
public:
    ~MeshRenderer() override;

    void SetModel(const Asset<Model>& model, std::string_view node = {}); // an empty node: the whole model
    const Asset<Model>& shown() const { return model; }
    const std::string& shownNode() const { return node; }

    // Of this renderer only.
    void SetTint(Color color);           // multiplies its colours
    void SetTextureOffset(Vec2 texture); // runs a belt's stripes along; 1 is a unit of way
    void SetFeet(Vec3 place);            // all that grows there leans away from them
    static constexpr Vec3 NOBODY{0};
    Color color() const { return tint; }
    float beltOffset() const { return offset.x; }
    Vec3 feet() const { return m_feet; }

    CardModel* card() const { return m_card.get(); } // null while it isn't to be seen
    bool isCarried() const { return bool(m_poser); } // by a figure, or one itself
    const std::vector<JointMatrix>* Palette() const; // of whoever poses the figure; null when nobody does
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    void Enter();
    void Leave();
    template <class T> void Change(T& look, const T& next);

    Asset<Model> model;
    std::string node;
    Color tint{1};
    Vec2 offset{0};
    Vec3 m_feet = NOBODY;
    std::shared_ptr<CardModel> m_card; // while it is to be seen
    Ref<Component> m_poser;
    Poser* m_pose = nullptr; // the same component's other face
};
} // namespace engine
