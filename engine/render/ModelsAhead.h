#pragma once
#include <memory>
#include <vector>

#include "engine/assets/Model.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class CardModel;

// Uploads the models of a template to the graphics card one by one, before an instance of it enters the scene and needs
// them all at once. Keep this object alive until then.
class ModelsAhead {
public:
    explicit ModelsAhead(const SceneObject& original);
    ~ModelsAhead();

    bool BringNext(); // uploads one model; false if none is left
private:
    void Collect(const SceneObject& object);

    std::vector<Asset<Model>> m_models; // not uploaded yet
    std::vector<std::shared_ptr<CardModel>> m_cards;
};
} // namespace engine
