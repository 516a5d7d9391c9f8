#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/PlayingClip.h"
#include "engine/scene/SceneObject.h"

namespace engine {
// Moves the nodes of a simple prop: a machine's arm, a lid. Switched off, it stops.
class ClipPlayer : public Component {
    COMPONENT(ClipPlayer, Component, model, clip)
public:
    Wait Play(std::string_view name, float seconds = 0);         // seconds: how long all of it takes; 0: its own length
    void Stop();                                                 // stays as it is
    void Hold(std::string_view name, float share);               // stands still there, 0 to 1
    Ref<PlayingClip> playing() const { return m_playing.get(); } // for its speed, events and end
    Asset<Clip> Load(std::string_view name) const;               // and keeps it
    std::string fullName(std::string_view name) const;           // "Windmill/Run"
    const std::string& firstClip() const { return clip; }        // what it plays by itself; may be empty

    static void Run(float seconds); // all of them, once a frame
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    void Start(std::string_view name, float begin, float speed);
    void Advance(float seconds);
    void Pose();

    std::string model; // whose clips these are; empty: as its object is called
    std::string clip;  // what it plays as soon as it is there; may be empty
    std::unique_ptr<PlayingClip> m_playing;
    mutable std::vector<Asset<Clip>> m_known;
    std::vector<Ref<SceneObject>> m_nodes; // of each track
};
} // namespace engine
