#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"

namespace game {
// Offers that boats pay double for a while, for an advert.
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

// Makes the whole game quicker, two minutes for each advert, and shows how long it lasts.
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
