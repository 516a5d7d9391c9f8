#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Model.h"

namespace engine {
struct PlacedPart {
    Asset<Model> model;
    const ModelPart* part = nullptr; // of that model
    Mat4 place{1};                   // in the whole
};

// One model of many still pieces: a single mesh for each kind of surface. Figures can't be in it.
std::unique_ptr<Model> MergeModels(std::string name, const std::vector<PlacedPart>& pieces);
} // namespace engine
