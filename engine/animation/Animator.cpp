#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/animation/LimbSolver.h"
#include "engine/animation/TwoBoneIk.h"
#include "engine/base/Clock.h"
#include "engine/scene/ActiveList.h"

namespace engine {
static ActiveList<Animator>& Animators()
{
    static auto& all = *new ActiveList<Animator>;
    return all;
}

void Animator::OnEnable() { Animators().Add(*this); }
void Animator::OnDisable() { Animators().Remove(*this); }

void Animator::Run(float seconds)
{
    Animators().Each("an Animator", [seconds](Animator& animator) { animator.Advance(seconds); });
}

static float Rate(float seconds) { return seconds > 0 ? 1 / seconds : 1e6f; } // of a fade, as a share per second

static void Drop(std::unique_ptr<PlayingClip> clip) { DestroyLater(std::move(clip)); } // its events may be running

PlayingClip& Animator::Play(int layerNumber, const Asset<Clip>& clip, float fadeSeconds, From from)
{
    Layer& layer = m_layers.at(std::size_t(layerNumber));
    auto& parts = layer.parts;
    layer.goal = 1;
    layer.fade = Rate(fadeSeconds);
    if (layerNumber == 0)
        layer.weight = 1; // there is no layer below
    if (from == From::Here && !parts.empty() && parts.back().clip->clip() == clip)
        return *parts.back().clip;

    float begin = 0;
    for (const Part& part : parts)
        if (from == From::Here && part.clip->clip() == clip)
            begin = part.clip->share(); // it is still fading out
    if (layer.weight <= 0)
        for (Part& part : std::exchange(parts, {}))
            Drop(std::move(part.clip));
    if (!parts.empty())
        InvalidateRefs(*parts.back().clip);
    const bool isAlone = parts.empty();
    parts.push_back({std::make_unique<PlayingClip>(clip, begin), isAlone ? 1.0f : 0.0f, Rate(fadeSeconds)});
    return *parts.back().clip;
}

void Animator::FadeLayer(int layerNumber, float weight, float seconds)
{
    Layer& layer = m_layers.at(std::size_t(layerNumber));
    layer.goal = weight;
    layer.fade = Rate(seconds);
}

void Animator::SetMask(int layerNumber, std::vector<std::string> bones)
{
    Layer& layer = m_layers.at(std::size_t(layerNumber));
    layer.bones = std::move(bones);
    layer.mask.clear();
}

Ref<PlayingClip> Animator::playing(int layerNumber) const
{
    const auto& parts = m_layers.at(std::size_t(layerNumber)).parts;
    return parts.empty() ? nullptr : parts.back().clip.get();
}

Wait Animator::Event(int layer, int index) const
{
    const Ref<PlayingClip> clip = playing(layer);
    return clip ? clip->Event(index) : NextFrame();
}

Wait Animator::End(int layer) const
{
    const Ref<PlayingClip> clip = playing(layer);
    return clip ? clip->End() : NextFrame();
}

void Animator::Advance(Layer& layer, float seconds)
{
    auto& parts = layer.parts;
    const float step = layer.fade * seconds;
    layer.weight += std::clamp(layer.goal - layer.weight, -step, step);
    if (layer.weight <= 0 && layer.goal <= 0)
        for (Part& part : std::exchange(parts, {}))
            Drop(std::move(part.clip));
    if (parts.empty())
        return;
    for (Part& part : parts)
        part.weight = std::min(1.0f, part.weight + part.fade * seconds);
    while (parts.size() > 1 && parts[1].weight >= 1) { // it covers the first one completely
        Drop(std::move(parts.front().clip));
        parts.erase(parts.begin());
    }
    for (std::size_t i = 0; i + 1 < parts.size(); ++i)
        parts[i].clip->Advance(seconds, false);
    parts.back().clip->Advance(seconds, layer.goal > 0); // last: an event may play another clip
}

void Animator::Advance(float seconds)
{
    for (Layer& layer : m_layers)
        Advance(layer, seconds);
    if (m_visibleFrame >= Clock::frame() - 1)
        Pose();
}

void Animator::SetSkeleton(const Asset<Skeleton>& figures)
{
    skeleton = figures;
    m_figure = nullptr;
    m_posedFrame = -1;
    for (Layer& layer : m_layers)
        layer.mask.clear();
}

// Called by rendering. Only a figure that has just come into view is posed here; all others have been posed before.
const std::vector<JointMatrix>& Animator::Palette()
{
    m_visibleFrame = Clock::frame();
    if (m_posedFrame != m_visibleFrame)
        Pose();
    return m_palette;
}

void Animator::BlendLayer(Layer& layer, std::vector<JointPose>& pose) const
{
    if (layer.parts.empty() || layer.weight <= 0)
        return;
    if (layer.mask.size() != pose.size()) {
        layer.mask.assign(pose.size(), layer.bones.empty() ? 1.0f : 0.0f);
        for (const std::string& bone : layer.bones)
            for (const int joint : skeleton->Below(bone))
                layer.mask[std::size_t(joint)] = 1;
    }
    static std::vector<JointPose> below; // keeps its memory between calls
    if (layer.weight < 1)
        below = pose;
    for (const Part& part : layer.parts) {
        if (!part.clip->clip())
            continue;
        const std::vector<Clip::Track>& tracks = part.clip->clip()->tracks;
        const float share = part.clip->share(), weight = &part == &layer.parts.front() ? 1 : part.weight;
        for (std::size_t i = 0; i < std::min(pose.size(), tracks.size()); ++i) {
            if (layer.mask[i] <= 0)
                continue;
            if (weight >= 1) {
                tracks[i].Read(share, pose[i]);
            } else {
                JointPose next;
                tracks[i].Read(share, next);
                pose[i].SetBetween(pose[i], next, weight);
            }
        }
    }
    for (std::size_t i = 0; i < pose.size(); ++i)
        if (layer.weight < 1 && layer.mask[i] > 0)
            pose[i].SetBetween(below[i], pose[i], layer.weight);
}

void Animator::Pose()
{
    static const Mat4 FIGURE{1};
    static std::vector<JointPose> pose; // keeps its memory between calls
    static std::vector<Mat4> places;
    m_posedFrame = Clock::frame();
    if (!skeleton)
        return;
    const auto& joints = skeleton->joints;
    pose.resize(joints.size());
    places.resize(joints.size());
    std::ranges::transform(joints, pose.begin(), &Skeleton::Joint::rest);
    for (Layer& layer : m_layers)
        BlendLayer(layer, pose);
    for (std::size_t i = 0; i < joints.size(); ++i)
        places[i] = childMatrix(joints[i].parent < 0 ? FIGURE : places[std::size_t(joints[i].parent)], pose[i]);
    FindAttachments();
    SolveLimbs(places);
    m_palette.resize(joints.size());
    for (std::size_t i = 0; i < joints.size(); ++i)
        m_palette[i] = ToJointMatrix(places[i] * joints[i].inverseBind);
    for (const Attachment& attachment : m_attachments)
        if (attachment.object) {
            const Mat4& place = places[std::size_t(attachment.joint)];
            attachment.object->SetLocalPosition(Vec3(place[3]));
            attachment.object->SetLocalRotation(glm::quat_cast(place));
        }
}

// A figure's model has an object for the last joint of each limb. Objects that are attached there follow the joint.
void Animator::FindAttachments()
{
    if (m_figure)
        return;
    m_figure = object();
    m_attachments.clear();
    const auto& joints = skeleton->joints;
    for (int i = 0; i < int(joints.size()); ++i)
        if (std::ranges::find(joints, i, &Skeleton::Joint::parent) == joints.end())
            if (const Ref<SceneObject> found = object().FindChild(joints[std::size_t(i)].name)) {
                m_attachments.push_back({i, found});
                m_figure = found->parent();
            }
}

void Animator::Add(LimbSolver& solver)
{
    std::erase_if(m_solvers, [&solver](const Ref<LimbSolver>& other) { return !other || other.get() == &solver; });
    m_solvers.push_back(solver);
}

void Animator::SolveLimbs(std::vector<Mat4>& places)
{
    for (const Ref<LimbSolver>& solver : m_solvers) {
        if (!solver || !solver->isActive() || !solver->target)
            continue;
        const std::string& name = solver->joint.empty() ? solver->object().name() : solver->joint;
        if (const int joint = skeleton->find(name); joint >= 0)
            SolveTwoBoneIk(*skeleton, joint, m_figure->ToLocal(solver->target->position()), places);
    }
}
} // namespace engine
