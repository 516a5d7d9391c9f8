#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Model.h"

namespace engine {
struct PlacedPart {
    Asset<Model> model;
    const ModelPart* part = nullptr; // of that model
    Mat4 place{1};                   // in the merged model
};

// Merges many static pieces into one model, with a single mesh per type of surface. Figures can't be merged.
std::unique_ptr<Model> MergeModels(std::string name, const std::vector<PlacedPart>& pieces);
} // namespace engine
