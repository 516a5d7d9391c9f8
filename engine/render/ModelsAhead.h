#pragma once
#include <memory>
#include <vector>

#include "engine/assets/Model.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class CardModel;

// Brings the models of a template to the graphics card one after another, before a copy of it enters the scene and needs them
// all at once. Keep it until then.
class ModelsAhead {
public:
    explicit ModelsAhead(const SceneObject& original);
    ~ModelsAhead();

    bool BringNext(); // false: that was all
private:
    void Collect(const SceneObject& object);

    std::vector<Asset<Model>> m_models; // still to bring
    std::vector<std::shared_ptr<CardModel>> m_cards;
};
} // namespace engine
