#include "engine/assets/Gltf.h"

#define TINYGLTF_IMPLEMENTATION // works although Gltf.h has already included the header
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wall"
#pragma GCC diagnostic ignored "-Wextra"
#include <tiny_gltf.h>
#pragma GCC diagnostic pop

#include <cstring>
#include <stdexcept>

#include "engine/assets/Picture.h"

namespace engine {
namespace {
bool ReadImage(tinygltf::Image* image, int, std::string*, std::string*, int, int, const unsigned char* bytes, int size,
               void*)
{
    const auto picture = Picture::Read({reinterpret_cast<const char*>(bytes), std::size_t(size)});
    if (!picture)
        return false;
    image->width = picture->width;
    image->height = picture->height;
    image->component = 4;
    image->image = picture->pixels;
    return true;
}

float Number(const unsigned char* from, int type, bool isNormalized)
{
    std::uint16_t twoBytes;
    std::uint32_t fourBytes;
    float number;
    switch (type) {
    case TINYGLTF_COMPONENT_TYPE_FLOAT: std::memcpy(&number, from, 4); return number;
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE: return float(*from) / (isNormalized ? 255.0f : 1.0f);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
        std::memcpy(&twoBytes, from, 2);
        return float(twoBytes) / (isNormalized ? 65535.0f : 1.0f);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT: std::memcpy(&fourBytes, from, 4); return float(fourBytes);
    default: throw std::runtime_error("unknown number type");
    }
}
} // namespace

Gltf::Gltf(std::string_view bytes)
{
    tinygltf::TinyGLTF reader;
    reader.SetImageLoader(ReadImage, nullptr);
    std::string error, warning;
    const auto* const data = reinterpret_cast<const unsigned char*>(bytes.data());
    if (!reader.LoadBinaryFromMemory(&m_file, &error, &warning, data, unsigned(bytes.size())))
        throw std::runtime_error(error.empty() ? "not a .glb file" : error);
    m_parents.resize(m_file.nodes.size(), -1);
    for (std::size_t i = 0; i < m_file.nodes.size(); ++i)
        for (const int child : m_file.nodes[i].children)
            m_parents.at(std::size_t(child)) = int(i);
}

int Gltf::find(const tinygltf::Primitive& shape, const char* attribute) const
{
    const auto found = shape.attributes.find(attribute);
    return found == shape.attributes.end() ? -1 : found->second;
}

const unsigned char* Gltf::At(int accessor, int i, int size) const
{
    const tinygltf::Accessor& values = m_file.accessors.at(std::size_t(accessor));
    const tinygltf::BufferView& view = m_file.bufferViews.at(std::size_t(values.bufferView));
    const auto& buffer = m_file.buffers.at(std::size_t(view.buffer)).data;
    const int stride = values.ByteStride(view);
    const std::size_t offset = view.byteOffset + values.byteOffset + std::size_t(i) * std::size_t(stride);
    if (i < 0 || std::size_t(i) >= values.count || stride <= 0 || offset + std::size_t(size) > buffer.size())
        throw std::runtime_error("values outside of the buffer");
    return buffer.data() + offset;
}

Vec4 Gltf::Value(int accessor, int i) const
{
    const tinygltf::Accessor& values = m_file.accessors.at(std::size_t(accessor));
    const int count = std::min(4, tinygltf::GetNumComponentsInType(std::uint32_t(values.type)));
    const int size = tinygltf::GetComponentSizeInBytes(std::uint32_t(values.componentType));
    const unsigned char* const from = At(accessor, i, count * size);
    Vec4 value(0, 0, 0, 1);
    for (int k = 0; k < count; ++k)
        value[k] = Number(from + k * size, values.componentType, values.normalized);
    return value;
}

Mat4 Gltf::Matrix(int accessor, int i) const
{
    Mat4 matrix(1);
    std::memcpy(&matrix, At(accessor, i, sizeof matrix), sizeof matrix);
    const Mat4 mirror = glm::scale(Mat4(1), Vec3(-1, 1, 1));
    return mirror * matrix * mirror;
}

JointPose Gltf::pose(int node) const
{
    const tinygltf::Node& from = m_file.nodes.at(std::size_t(node));
    JointPose pose;
    if (const auto& t = from.translation; t.size() == 3)
        pose.position = ToPosition({t[0], t[1], t[2], 1});
    if (const auto& r = from.rotation; r.size() == 4)
        pose.rotation = ToRotation({r[0], r[1], r[2], r[3]});
    if (const auto& s = from.scale; s.size() == 3)
        pose.scale = {s[0], s[1], s[2]};
    return pose;
}

std::vector<int> Gltf::Ordered() const
{
    std::vector<int> ordered;
    const auto visit = [&](const auto& again, int node) -> void {
        if (ordered.size() > m_file.nodes.size())
            throw std::runtime_error("nodes that contain each other");
        ordered.push_back(node);
        for (const int child : m_file.nodes.at(std::size_t(node)).children)
            again(again, child);
    };
    for (const int root : m_file.scenes.at(std::size_t(std::max(0, m_file.defaultScene))).nodes)
        visit(visit, root);
    return ordered;
}

int Gltf::parent(int node) const { return m_parents.at(std::size_t(node)); }
} // namespace engine
