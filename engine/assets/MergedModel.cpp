#include "engine/assets/MergedModel.h"

#include <algorithm>
#include <limits>
#include <map>

#include <glm/gtc/matrix_inverse.hpp>

namespace engine {
namespace {
// The corners of one type of surface, with exact positions.
struct Layer {
    std::vector<Vec3> places;
    std::vector<MeshVertex> vertices;
    std::vector<std::uint32_t> indices;
};

void Append(Layer& layer, const PlacedPart& piece)
{
    const std::shared_ptr<const Mesh> mesh = piece.model->ReadMesh();
    const glm::mat3 turn = glm::inverseTranspose(glm::mat3(piece.place));
    std::map<std::uint32_t, std::uint32_t> known; // old index to new one
    for (std::uint32_t i = 0; i < piece.part->count; ++i) {
        const std::uint32_t old = mesh->indices[piece.part->first + i];
        const auto [entry, isNew] = known.try_emplace(old, std::uint32_t(layer.places.size()));
        layer.indices.push_back(entry->second);
        if (!isNew)
            continue;
        MeshVertex corner = mesh->vertices[old];
        const Vec3 place = Vec3(corner.place[0], corner.place[1], corner.place[2]) * piece.part->step;
        const Vec3 normal = turn * Vec3(corner.normal[0], corner.normal[1], corner.normal[2]);
        const Vec3 packed = normal == Vec3(0) ? normal : glm::round(glm::normalize(normal) * 127.0f);
        corner.normal = {std::int8_t(packed.x), std::int8_t(packed.y), std::int8_t(packed.z)};
        layer.places.push_back(Vec3(piece.place * Vec4(place, 1)));
        layer.vertices.push_back(corner);
    }
}

ModelPart AddPart(Mesh& mesh, const Layer& layer, Surface surface)
{
    Vec3 low(std::numeric_limits<float>::max()), high = -low;
    for (const Vec3 place : layer.places) {
        low = glm::min(low, place);
        high = glm::max(high, place);
    }
    const Vec3 reach = glm::max(glm::abs(low), glm::abs(high));
    ModelPart part{.surface = surface, .first = std::uint32_t(mesh.indices.size())};
    part.count = std::uint32_t(layer.indices.size());
    part.step = std::max(Model::STEP, std::max({reach.x, reach.y, reach.z}) / 32767);
    part.middle = (low + high) / 2.0f;
    part.reach = (high - low) / 2.0f;
    part.radius = glm::length(part.reach);
    const auto before = std::uint32_t(mesh.vertices.size());
    for (std::size_t i = 0; i < layer.places.size(); ++i) {
        const Vec3 steps = glm::round(layer.places[i] / part.step);
        mesh.vertices.push_back(layer.vertices[i]);
        mesh.vertices.back().place = {std::int16_t(steps.x), std::int16_t(steps.y), std::int16_t(steps.z)};
    }
    for (const std::uint32_t index : layer.indices)
        mesh.indices.push_back(before + index);
    return part;
}
} // namespace

std::unique_ptr<Model> MergeModels(std::string name, const std::vector<PlacedPart>& pieces)
{
    std::map<Surface, Layer> layers;
    for (const PlacedPart& piece : pieces)
        if (piece.part->surface != Surface::Skin && piece.part->count > 0)
            Append(layers[piece.part->surface], piece);
    auto model = std::make_unique<Model>();
    auto mesh = std::make_shared<Mesh>();
    for (const auto& [surface, layer] : layers)
        model->parts.push_back(AddPart(*mesh, layer, surface));
    model->nodes = {{.name = name}};
    model->name = std::move(name);
    model->mesh = std::move(mesh);
    return model;
}
} // namespace engine
