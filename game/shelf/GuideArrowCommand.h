#pragma once
#include "game/aims/FarmNewArrowMgr.h"
#include "game/tutorial/AbstractGuideCommand.h"

namespace game {
// A line on the ground to one of the first map's places, set or taken away at the step's start or at its end.
class GuideArrowCommand : public AbstractGuideCommand {
public:
    void OnStart(bool isAtStart, bool isShown, int place)
    {
        m_isAtEnd = !isAtStart;
        m_place = isShown ? place : NOWHERE;
        if (isAtStart)
            Set();
    }
protected:
    void OnFinish(bool) override
    {
        if (m_isAtEnd)
            Set();
    }
private:
    static constexpr int NOWHERE = -1;

    void Set() const { FarmNewArrowMgr::S().SetCurrentGuide(m_place != NOWHERE, m_place); }

    bool m_isAtEnd = false;
    int m_place = NOWHERE;
};
} // namespace game
