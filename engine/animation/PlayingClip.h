#pragma once
#include <vector>

#include "engine/assets/Clip.h"
#include "engine/scene/Routine.h"

namespace engine {
// A clip that is being played. Its time and events continue even out of view. A missing clip lasts a second. When
// another clip replaces it, its callbacks stop, and all Refs to it become null.
class PlayingClip : public Object {
public:
    explicit PlayingClip(const Asset<Clip>& clip, float begin = 0);

    float speed = 1;
    std::vector<ClipEvent> events; // initially the clip's own; called once per round
    Callback<> onEnd;              // called once; for a looping clip after its first round

    const Asset<Clip>& clip() const { return m_clip; }
    float seconds() const { return m_clip && m_clip->seconds > 0 ? m_clip->seconds : 1; } // at speed 1
    float share() const;                                                                  // current position, 0 to 1

    void Advance(float seconds, bool sendsEvents = true);
    Wait Event(int index) const; // waits until it is due next, or until the end if it doesn't exist
    Wait End() const;
private:
    Wait WaitForRounds(double rounds) const;
    void CallEvents(double from);

    Asset<Clip> m_clip;
    double m_rounds = 0;     // since the start
    double m_sentUntil = -1; // events have been called up to here
    bool m_isEnded = false;
};
} // namespace engine
