#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/PlayingClip.h"
#include "engine/scene/SceneObject.h"

namespace engine {
// Animates the nodes of a simple prop, such as a machine's arm or a lid. Stops when it is disabled.
class ClipPlayer : public Component {
    COMPONENT(ClipPlayer, Component, model, clip)
public:
    Wait Play(std::string_view name, float seconds = 0);         // seconds: duration; 0: the clip's own length
    void Stop();                                                 // keeps the current pose
    void Hold(std::string_view name, float share);               // shows a fixed pose of the clip, 0 to 1
    Ref<PlayingClip> playing() const { return m_playing.get(); } // for its speed, events and end
    Asset<Clip> Load(std::string_view name) const;               // also keeps it in memory
    std::string fullName(std::string_view name) const;           // "Windmill/Run"
    const std::string& firstClip() const { return clip; }        // played automatically; may be empty

    static void Run(float seconds); // updates all of them, once per frame
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    void Start(std::string_view name, float begin, float speed);
    void Advance(float seconds);
    void Pose();

    std::string model; // whose clips to play; empty: the one with the object's name
    std::string clip;  // played as soon as it is enabled; may be empty
    std::unique_ptr<PlayingClip> m_playing;
    mutable std::vector<Asset<Clip>> m_known;
    std::vector<Ref<SceneObject>> m_nodes; // one per track
};
} // namespace engine
