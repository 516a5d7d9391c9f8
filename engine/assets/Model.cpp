#include "engine/assets/Model.h"

#include <algorithm>

#include "engine/assets/ModelIndex.h"
#include "engine/assets/ModelReader.h"

namespace engine {
namespace {
std::unique_ptr<Model> LoadFile(std::string_view name, const std::string& path)
{
    auto model = std::make_unique<Model>();
    const auto read = [&] {
        *model = ReadModel(Pack::Read(path).value_or(""), std::string(name.substr(name.rfind('/') + 1)));
    };
    return Guard("reading \"" + path + "\"", read) ? std::move(model) : nullptr;
}
} // namespace

Mat4 Model::RestMatrix(int node) const
{
    const ModelNode& own = nodes[std::size_t(node)];
    return childMatrix(own.parent < 0 ? Mat4(1) : RestMatrix(own.parent), own.pose);
}

const ModelNode* Model::find(std::string_view node) const
{
    const auto found = std::ranges::find(nodes, node, &ModelNode::name);
    return found == nodes.end() ? nullptr : &*found;
}

std::shared_ptr<const Mesh> Model::ReadMesh() const
{
    if (mesh)
        return mesh;
    const std::string path = Pack::Find(name, ".mesh");
    std::shared_ptr<const Mesh> read = engine::ReadMesh(Pack::Read(path).value_or(""));
    const auto fits = [&read](const ModelPart& part) {
        return std::uint64_t(part.first) + part.count <= read->indices.size();
    };
    if (read && std::ranges::all_of(parts, fits))
        return read;
    WriteLog(LogKind::Error, "the mesh of \"" + name + "\" is broken");
    // Every part shows the whole box, regardless of its own indices.
    Mesh box = *Placeholder().mesh;
    for (const ModelPart& part : parts)
        for (std::size_t i = box.indices.size(); i < std::size_t(part.first) + part.count; ++i)
            box.indices.push_back(box.indices[i % 36]);
    return std::make_shared<const Mesh>(std::move(box));
}

Model Model::Placeholder()
{
    constexpr std::int16_t HALF = 512;
    auto box = std::make_shared<Mesh>();
    for (int side = 0; side < 6; ++side) {
        const int axis = side / 2, sign = side % 2 ? 1 : -1;
        const auto base = std::uint32_t(box->vertices.size());
        for (int i = 0; i < 4; ++i) {
            MeshVertex corner;
            const auto across = std::size_t((axis + 1) % 3), along = std::size_t((axis + 2) % 3);
            corner.place[std::size_t(axis)] = std::int16_t(HALF * sign);
            corner.place[across] = i % 2 ? HALF : std::int16_t(-HALF);
            corner.place[along] = i / 2 ? HALF : std::int16_t(-HALF);
            corner.place[1] = std::int16_t(corner.place[1] + HALF); // it stands on the ground
            corner.normal[std::size_t(axis)] = std::int8_t(127 * sign);
            const std::uint8_t other = axis == 1 ? 255 : 20;
            corner.color = {255, other, other};
            box->vertices.push_back(corner);
        }
        const std::array<std::uint32_t, 6> order =
            sign > 0 ? std::array<std::uint32_t, 6>{0, 2, 1, 1, 2, 3} : std::array<std::uint32_t, 6>{0, 1, 2, 1, 3, 2};
        for (const std::uint32_t i : order)
            box->indices.push_back(base + i);
    }
    Model model;
    model.nodes.push_back({});
    model.parts.push_back({.count = 36, .step = STEP, .middle = {0, 0.5f, 0}, .reach = Vec3(0.5f), .radius = 0.87f});
    model.mesh = std::move(box);
    return model;
}

// A loose .glb file takes precedence over packed models.
std::unique_ptr<Model> AssetKind<Model>::Load(std::string_view name)
{
    if (const std::string path = Pack::Find(name, ".glb"); !path.empty()) {
        auto model = LoadFile(name, path);
        return model ? std::move(model) : std::make_unique<Model>(Model::Placeholder());
    }
    const ModelIndex& index = ModelIndex::Get();
    if (const auto found = index.models.find(detail::AssetKey(name.substr(name.rfind('/') + 1)));
        found != index.models.end())
        return std::make_unique<Model>(found->second);
    detail::LogMissingAsset(name, "Model");
    return std::make_unique<Model>(Model::Placeholder());
}
} // namespace engine
