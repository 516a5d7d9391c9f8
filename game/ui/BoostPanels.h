#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractAnimPanel.h"

namespace game {
// Offers that boats pay double for a while, for an advert.
class BigMoneyPanel : public AbstractAnimPanel {
    COMPONENT(BigMoneyPanel, AbstractAnimPanel, m_BtnClose, m_BtnFree)
public:
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnPanelOpen(const Args& args) override;
    void OnPanelHideComplete() override { CloseSelfPanel(); }
private:
    void OnClickFree();

    Ref<engine::Button> m_BtnClose, m_BtnFree;
};

// Makes the whole game quicker, two minutes for each advert, and shows how long it lasts.
class QuickenPanel : public AbstractAnimPanel {
    COMPONENT(QuickenPanel, AbstractAnimPanel, m_TxtTime, m_ImgFill, m_BtnBoost, m_TxtBoost, m_BtnClose)
public:
    BackKeyCodeResult OnBackKeyDown() override;
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen(const Args& args) override;
    void OnPanelHideComplete() override { CloseSelfPanel(); }
private:
    void ShowTime();

    Ref<engine::Text> m_TxtTime, m_TxtBoost;
    Ref<engine::Image> m_ImgFill;
    Ref<engine::Button> m_BtnBoost, m_BtnClose;
};
} // namespace game
