#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Clip.h"
#include "engine/assets/Model.h"

namespace engine {
// Everything that the packer has found in model files, so that they needn't be opened: nodes and parts of each model,
// and all clips. Keys are names in lower case.
struct ModelIndex {
    std::map<std::string, Model, std::less<>> models;
    std::map<std::string, Clip, std::less<>> clips;

    static constexpr const char* FILE = "models/models.index";
    static const ModelIndex& Get(); // of the current content; empty if it isn't packed

    void QuantizeClips(); // by invisible amounts, which saves five sixths of the bytes
    std::string Write();
    static std::unique_ptr<ModelIndex> Read(std::string_view bytes); // null if they are broken
};

std::string WriteMesh(const Mesh& mesh);
std::unique_ptr<Mesh> ReadMesh(std::string_view bytes);

} // namespace engine
