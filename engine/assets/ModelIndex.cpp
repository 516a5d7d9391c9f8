#include "engine/assets/ModelIndex.h"

#include "engine/assets/Bytes.h"
#include "engine/base/Log.h"

namespace engine {
template <class A> void Pass(A& archive, Clip::Track& track) { archive(track.node, track.keys); }
template <class A> void Pass(A& archive, Clip& clip)
{
    archive(clip.seconds, clip.loops, clip.eventTimes, clip.tracks);
}
template <class A> void Pass(A& archive, Skeleton::Joint& joint)
{
    archive(joint.name, joint.parent, joint.rest, joint.unbind);
}
template <class A> void Pass(A& archive, ModelNode& node) { archive(node.name, node.parent, node.pose); }
template <class A> void Pass(A& archive, Model& model)
{
    archive(model.name, model.nodes, model.parts, model.skeleton.joints);
}
template <class A> void Pass(A& archive, Mesh& mesh) { archive(mesh.corners, mesh.indices); }

namespace {
template <class T> void WriteMap(ByteWriter& writer, std::map<std::string, T, std::less<>>& map)
{
    auto count = std::uint32_t(map.size());
    writer(count);
    for (auto& [key, value] : map) {
        std::string name = key;
        writer(name, value);
    }
}

template <class T> void ReadMap(ByteReader& reader, std::map<std::string, T, std::less<>>& map)
{
    std::uint32_t count = 0;
    reader(count);
    for (std::string key; count > 0 && !reader.isBroken(); --count) {
        reader(key);
        reader(map[key]);
    }
}
} // namespace

std::string ModelIndex::Write()
{
    ByteWriter writer;
    WriteMap(writer, models);
    WriteMap(writer, clips);
    return std::move(writer.bytes);
}

std::unique_ptr<ModelIndex> ModelIndex::Read(std::string_view bytes)
{
    auto index = std::make_unique<ModelIndex>();
    ByteReader reader(bytes);
    ReadMap(reader, index->models);
    ReadMap(reader, index->clips);
    return reader.isSound() ? std::move(index) : nullptr;
}

std::string WriteMesh(const Mesh& mesh)
{
    ByteWriter writer;
    writer(const_cast<Mesh&>(mesh));
    return std::move(writer.bytes);
}

std::unique_ptr<Mesh> ReadMesh(std::string_view bytes)
{
    auto mesh = std::make_unique<Mesh>();
    ByteReader reader(bytes);
    reader(*mesh);
    return reader.isSound() ? std::move(mesh) : nullptr;
}

const ModelIndex& ModelIndex::Get()
{
    static std::unique_ptr<ModelIndex> known;
    static int readAt = 0;
    if (known && readAt == Pack::changes())
        return *known;
    readAt = Pack::changes();
    known = std::make_unique<ModelIndex>();
    if (!Pack::Has(FILE))
        return *known;
    if (auto index = Read(Pack::Read(FILE).value_or("")))
        known = std::move(index);
    else
        WriteLog(LogKind::Error, "the list of models is broken: pack the content again");
    return *known;
}
} // namespace engine
