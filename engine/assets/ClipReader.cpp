#include <algorithm>
#include <cmath>

#include "engine/assets/Gltf.h"
#include "engine/assets/ModelReader.h"
#include "engine/base/Json.h"

namespace engine {
namespace {
// The value of a channel at a given time. All channels are interpolated linearly.
Vec4 ValueAt(const Gltf& glb, const tinygltf::AnimationSampler& sampler, float seconds, bool isTurn)
{
    const int last = glb.count(sampler.input) - 1;
    int key = 0;
    while (key < last && glb.Value(sampler.input, key + 1).x <= seconds)
        ++key;
    const int next = std::min(key + 1, last);
    const float begin = glb.Value(sampler.input, key).x, end = glb.Value(sampler.input, next).x;
    const float share = end > begin ? std::clamp((seconds - begin) / (end - begin), 0.0f, 1.0f) : 0;
    const Vec4 from = glb.Value(sampler.output, key);
    Vec4 to = glb.Value(sampler.output, next);
    if (isTurn && glm::dot(from, to) < 0)
        to = -to;
    const Vec4 value = glm::mix(from, to, share);
    return isTurn ? glm::normalize(value) : value;
}

void ReadChannel(const Gltf& glb, const tinygltf::AnimationChannel& channel, const tinygltf::AnimationSampler& sampler,
                 float seconds, Clip::Track& track)
{
    for (std::size_t i = 0; i < track.keys.size(); ++i) {
        const float moment = seconds * float(i) / float(track.keys.size() - 1);
        const Vec4 value = ValueAt(glb, sampler, moment, channel.target_path == "rotation");
        if (channel.target_path == "rotation")
            track.keys[i].rotation = Gltf::ToRotation(value);
        else if (channel.target_path == "translation")
            track.keys[i].position = Gltf::ToPosition(value);
        else if (channel.target_path == "scale")
            track.keys[i].scale = Vec3(value);
    }
}

bool isStill(const Clip::Track& track)
{
    constexpr float TOLERANCE = 1e-4f;
    return std::ranges::all_of(track.keys, [&first = track.keys.front()](const JointPose& key) {
        return glm::distance(key.position, first.position) < TOLERANCE &&
               glm::distance(key.scale, first.scale) < TOLERANCE &&
               glm::length(key.rotation - first.rotation) < TOLERANCE;
    });
}

// The art scripts store loops and events with each clip of the figures.
void ReadLoopsAndEvents(const tinygltf::Animation& from, Clip& clip)
{
    if (!from.extras.IsObject())
        return;
    clip.loops = from.extras.Has("loops") && from.extras.Get("loops").Get<bool>();
    if (!from.extras.Has("events"))
        return;
    const tinygltf::Value& events = from.extras.Get("events");
    for (std::size_t i = 0; i < events.ArrayLen(); ++i)
        clip.eventTimes.push_back(float(events.Get(int(i)).GetNumberAsDouble()));
}

Clip ReadClip(const Gltf& glb, const tinygltf::Animation& from, const std::vector<int>& nodes)
{
    Clip clip;
    for (const tinygltf::AnimationSampler& sampler : from.samplers)
        clip.seconds = std::max(clip.seconds, glb.Value(sampler.input, glb.count(sampler.input) - 1).x);
    const auto keys = std::size_t(std::clamp(std::lround(clip.seconds * Clip::RATE), 1l, 10'000l)) + 1;
    for (const int node : nodes) {
        Clip::Track track{glb.file().nodes[std::size_t(node)].name, std::vector(keys, glb.pose(node))};
        for (const tinygltf::AnimationChannel& channel : from.channels)
            if (channel.target_node == node)
                ReadChannel(glb, channel, from.samplers.at(std::size_t(channel.sampler)), clip.seconds, track);
        if (isStill(track))
            track.keys.resize(1);
        clip.tracks.push_back(std::move(track));
    }
    ReadLoopsAndEvents(from, clip);
    return clip;
}
} // namespace

std::map<std::string, Clip> ReadClips(std::string_view bytes)
{
    const Gltf glb(bytes);
    const bool isOfFigures = glb.file().meshes.empty() || !glb.file().skins.empty();
    std::map<std::string, Clip> clips;
    for (const tinygltf::Animation& animation : glb.file().animations) {
        std::vector<int> nodes = glb.Ordered();
        std::erase_if(nodes, [&](int node) {
            const auto isMoved = [node](const auto& channel) { return channel.target_node == node; };
            if (glb.file().skins.empty())
                return !isOfFigures && std::ranges::none_of(animation.channels, isMoved);
            return std::ranges::find(glb.file().skins[0].joints, node) == glb.file().skins[0].joints.end();
        });
        clips[animation.name] = ReadClip(glb, animation, nodes);
    }
    return clips;
}

namespace {
// Loops and events of the props' clips, which their files can't store: models/clips.json.
struct ClipProperties {
    bool loops = false;
    std::vector<float> events;
    RECORD(ClipProperties, loops, events)
};
struct ClipList {
    std::map<std::string, ClipProperties> clips;
    RECORD(ClipList, clips)
};
} // namespace

void AddLoopsAndEvents(std::string_view name, Clip& clip)
{
    ClipList list;
    if (const std::string path = Pack::Find("clips", ".json"); !path.empty())
        ReadJson(Pack::Read(path).value_or(""), list);
    const auto properties = list.clips.find(std::string(name));
    if (properties == list.clips.end())
        return;
    clip.loops = properties->second.loops;
    clip.eventTimes = properties->second.events;
}
} // namespace engine
