#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"

namespace game {
// Offers temporary double pay for boats in exchange for an ad.
class BigMoneyPanel : public DialogPanel {
    COMPONENT(BigMoneyPanel, DialogPanel, m_BtnFree)
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen() override;
private:
    void OnClickFree();

    Ref<engine::Button> m_BtnFree;
};

// Speeds up the whole game by two minutes per ad, and shows the remaining time.
class QuickenPanel : public DialogPanel {
    COMPONENT(QuickenPanel, DialogPanel, m_TxtTime, m_ImgFill, m_BtnBoost)
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen() override;
private:
    void ShowTime();

    Ref<engine::Text> m_TxtTime;
    Ref<engine::Image> m_ImgFill;
    Ref<engine::Button> m_BtnBoost;
};
} // namespace game
