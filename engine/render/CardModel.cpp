#include <map>

#include <epoxy/gl.h>

#include "engine/render/MeshScene.h"

namespace engine {
namespace {
void FillBuffer(GLenum kind, const auto& values)
{
    glBufferData(kind, GLsizeiptr(values.size() * sizeof values[0]), values.data(), GL_STATIC_DRAW);
}

// Corners are read as they lie in the file; what an instance has is set where it is drawn.
void DescribeCorners()
{
    const auto part = [](GLuint place, GLenum type, bool isShare, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, 4, type, isShare, sizeof(MeshCorner), reinterpret_cast<const void*>(offset));
    };
    static_assert(sizeof(MeshCorner) == 16);
    part(0, GL_SHORT, false, 0);
    part(1, GL_BYTE, false, 8);
    part(2, GL_UNSIGNED_BYTE, true, 12);
    for (GLuint place = 3; place < 8; ++place) {
        glEnableVertexAttribArray(place);
        glVertexAttribDivisor(place, 1);
    }
}
} // namespace

CardModel::CardModel(const Asset<Model>& model) : m_model(model)
{
    const std::shared_ptr<const Mesh> mesh = m_model->ReadMesh();
    glBindVertexArray(m_array);
    glBindBuffer(GL_ARRAY_BUFFER, m_corners);
    FillBuffer(GL_ARRAY_BUFFER, mesh->corners);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indices);
    FillBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh->indices);
    DescribeCorners();
    glBindVertexArray(0);

    for (const ModelPart& part : m_model->parts)
        m_groups.push_back({.part = &part, .array = m_array});
    MeshScene::Join(*this);
}

CardModel::~CardModel() { MeshScene::Leave(*this); }

std::shared_ptr<CardModel> CardModel::Of(const Asset<Model>& model)
{
    static auto& known = *new std::map<const Model*, std::weak_ptr<CardModel>>;
    auto& entry = known[model.get()]; // a card holds its model, so no other can take the address while it lives
    if (auto card = entry.lock())
        return card;
    const auto card = std::make_shared<CardModel>(model);
    entry = card;
    return card;
}
} // namespace engine
