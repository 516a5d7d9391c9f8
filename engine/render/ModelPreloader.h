#pragma once
#include <memory>
#include <vector>

#include "engine/assets/Model.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class GpuModel;

// Uploads the models of a template to the graphics card one by one, before an instance of it enters the scene and needs
// them all at once. Keep this object alive until then.
class ModelPreloader {
public:
    explicit ModelPreloader(const SceneObject& original);
    ~ModelPreloader();

    bool UploadNext(); // uploads one model; false if none is left
private:
    void Collect(const SceneObject& object);

    std::vector<Asset<Model>> m_models; // not uploaded yet
    std::vector<std::shared_ptr<GpuModel>> m_gpuModels;
};
} // namespace engine
