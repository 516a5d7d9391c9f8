#pragma once
#include <vector>

#include "engine/assets/Clip.h"
#include "engine/scene/Routine.h"

namespace engine {
// A clip on its way. It keeps its time and sends its events whether anybody sees it or not; a missing clip lasts a
// second. Once another one takes its place, it falls silent and all Refs to it turn absent.
class PlayingClip : public Object {
public:
    explicit PlayingClip(const Asset<Clip>& clip, float begin = 0);

    float speed = 1;
    std::vector<ClipEvent> events; // the clip's own until somebody replaces them; each passing counts once
    Callback<> onEnd;              // once, after the first round of a looping clip

    const Asset<Clip>& clip() const { return m_clip; }
    float seconds() const { return m_clip && m_clip->seconds > 0 ? m_clip->seconds : 1; } // at speed 1
    float share() const;                                                                  // where it is, 0 to 1

    void Advance(float seconds, bool isHeard = true);
    Wait Event(int index) const; // its next passing; one that doesn't exist comes at the end
    Wait End() const;
private:
    Wait Passing(double rounds) const;
    void CallEvents(double from);

    Asset<Clip> m_clip;
    double m_rounds = 0; // since the begin
    double m_heard = -1; // up to where its events have been called
    bool m_isEnded = false;
};
} // namespace engine
