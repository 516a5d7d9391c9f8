#include "engine/assets/Clip.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/ModelIndex.h"
#include "engine/assets/ModelReader.h"

namespace engine {
JointPose Blend(const JointPose& from, const JointPose& to, float share)
{
    const Quat near = glm::dot(from.rotation, to.rotation) < 0 ? -to.rotation : to.rotation;
    return {glm::mix(from.position, to.position, share), glm::normalize(from.rotation * (1 - share) + near * share),
            glm::mix(from.scale, to.scale, share)};
}

Mat4 ToMatrix(const JointPose& pose)
{
    const glm::mat3 turn = glm::mat3_cast(pose.rotation);
    return {Vec4(turn[0] * pose.scale.x, 0), Vec4(turn[1] * pose.scale.y, 0), Vec4(turn[2] * pose.scale.z, 0),
            Vec4(pose.position, 1)};
}

JointPose Clip::Track::At(float share) const
{
    if (keys.size() < 2)
        return keys.empty() ? JointPose() : keys.front();
    const float place = std::clamp(share, 0.0f, 1.0f) * float(keys.size() - 1);
    const std::size_t first = std::min(std::size_t(place), keys.size() - 1),
                      next = std::min(first + 1, keys.size() - 1);
    return Blend(keys[first], keys[next], place - float(first));
}

std::vector<ClipEvent> Clip::events() const
{
    std::vector<ClipEvent> events;
    for (const float time : eventTimes)
        events.push_back({time, nullptr});
    return events;
}

// "Machine_Iron2/Clip" stands in its model's file, "walk" in clips.glb.
std::unique_ptr<Clip> AssetKind<Clip>::Load(std::string_view name)
{
    const ModelIndex& index = ModelIndex::Get();
    if (const auto found = index.clips.find(detail::AssetKey(name)); found != index.clips.end())
        return std::make_unique<Clip>(found->second);
    const std::size_t cut = name.rfind('/');
    const std::string_view file = cut == std::string_view::npos ? "clips" : name.substr(0, cut);
    const std::string path = Pack::Find(file, ".glb");
    std::unique_ptr<Clip> clip;
    Guard("reading \"" + path + "\"", [&] {
        if (path.empty())
            return;
        std::map<std::string, Clip> clips = ReadClips(Pack::Read(path).value_or(""));
        const auto found = clips.find(std::string(name.substr(cut + 1)));
        if (found == clips.end())
            return;
        clip = std::make_unique<Clip>(std::move(found->second));
        AddFacts(name, *clip);
    });
    return clip;
}
} // namespace engine
