#include "engine/animation/ClipPlayer.h"

#include <algorithm>

#include "engine/scene/ActiveList.h"

namespace engine {
static ActiveList<ClipPlayer>& Players()
{
    static auto& all = *new ActiveList<ClipPlayer>;
    return all;
}

void ClipPlayer::OnEnable()
{
    Players().Add(*this);
    if (!clip.empty())
        Play(clip);
}

void ClipPlayer::OnDisable()
{
    Players().Remove(*this);
    Stop();
}

void ClipPlayer::Run(float seconds)
{
    Players().Each("a ClipPlayer", [seconds](ClipPlayer& player) { player.Advance(seconds); });
}

std::string ClipPlayer::fullName(std::string_view name) const
{
    return (model.empty() ? object().name() : model) + "/" + std::string(name);
}

Asset<Clip> ClipPlayer::Load(std::string_view name) const
{
    const Asset<Clip> found = Assets::Load<Clip>(fullName(name));
    if (found && std::ranges::find(m_known, found) == m_known.end())
        m_known.push_back(found);
    return found;
}

Wait ClipPlayer::Play(std::string_view name, float seconds)
{
    Start(name, 0, 1);
    if (seconds > 0)
        m_playing->speed = m_playing->seconds() / seconds;
    return m_playing->End();
}

void ClipPlayer::Stop() { DestroyLater(std::move(m_playing)); } // its events may be running

void ClipPlayer::Hold(std::string_view name, float share)
{
    Start(name, share, 0);
    Pose();
}

// Tracks of the model's own root are ignored, so that the object keeps its place in the world.
void ClipPlayer::Start(std::string_view name, float begin, float speed)
{
    const Asset<Clip> next = Load(name);
    Stop();
    m_playing = std::make_unique<PlayingClip>(next, begin);
    m_playing->speed = speed;
    m_nodes.clear();
    if (next)
        for (const Clip::Track& track : next->tracks)
            m_nodes.push_back(object().FindChild(track.node));
}

void ClipPlayer::Advance(float seconds)
{
    if (!m_playing)
        return;
    const Ref<PlayingClip> now = *m_playing;
    const float before = now->share();
    now->Advance(seconds);
    if (now && now->share() != before)
        Pose();
}

void ClipPlayer::Pose()
{
    if (!m_playing->clip())
        return;
    const auto& tracks = m_playing->clip()->tracks;
    for (std::size_t i = 0; i < tracks.size(); ++i)
        if (SceneObject* const node = m_nodes[i].get()) {
            const JointPose pose = tracks[i].At(m_playing->share());
            node->SetLocalPosition(pose.position);
            node->SetLocalRotation(pose.rotation);
            node->SetLocalScale(pose.scale);
        }
}
} // namespace engine
