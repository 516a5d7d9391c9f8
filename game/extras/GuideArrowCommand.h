#pragma once
#include "game/goals/FarmNewArrowMgr.h"
#include "game/tutorial/AbstractGuideCommand.h"

namespace game {
// Shows or hides a line on the ground to a place on the first map, at the start or end of the step.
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
