#pragma once
#include <vector>

#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractAnimPanel.h"
#include "game/duel/BattleSlideBar.h"

namespace game {
// The overlay of a duel: both names, the bars for rocks and stamina, and the damage of each blow. Side 0 is the
// player's.
class BattleGamingPanel : public AbstractAnimPanel {
    COMPONENT(BattleGamingPanel, AbstractAnimPanel, m_BtnBack, m_TxtRival, m_Tip, m_TreeSlideBars, m_RoleSlideBars,
              m_Hit, m_BigHit)
public:
    void ShowBars(int side, Vec3 rock, Vec3 role); // at their places
    void HideTip();                                // after some time to read it
    void ShowRock(int side, float share) { m_TreeSlideBars[std::size_t(side)]->SetProgress(share); }
    void ShowStamina(int side, float share) { m_RoleSlideBars[std::size_t(side)]->SetProgress(share); }
    void ShowHit(Vec3 rock, int damage, bool isCritical);

    bool closesOnBackKey() const override { return true; }
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
private:
    void OnClickBack();

    Ref<engine::Button> m_BtnBack;
    Ref<engine::Text> m_TxtRival;
    Ref<engine::RectTransform> m_Tip; // only visible at the beginning
    std::vector<Ref<BattleSlideBar>> m_TreeSlideBars, m_RoleSlideBars;
    Asset<engine::Template> m_Hit, m_BigHit;
};
} // namespace game
