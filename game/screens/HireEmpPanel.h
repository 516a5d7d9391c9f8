#pragma once
#include <functional>
#include <memory>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "game/ids/panels/Upgrades.h"
#include "game/upgrades/Purchase.h"

namespace game {
class AutoTranslation;

// An offer to hire a worker. Works at most once, even if an ad reports back late or twice, or after the dialog has
// closed.
struct HireOffer {
    UpgradeId upgrade{}; // the upgrade that adds the worker; none if the worker comes with a building
    std::int64_t price = 0;
    std::function<Outcome(PaidBy)> canBuy;
    std::function<void(PaidBy)> hire;

    void Buy(PaidBy how)
    {
        if (const auto once = std::exchange(hire, nullptr))
            once(how);
    }
};

// Offers one worker for coins or for watching an ad.
class HireEmpPanel : public PanelOf<Panels::HireEmpPanel, DialogPanel> {
    COMPONENT(HireEmpPanel, DialogPanel, m_Line, m_TxtCoin, m_BtnGet, m_BtnFree)
protected:
    void OnUIInit() override;
    void OnOpen() override;
    void OnPanelOpen(HireEmpOpenSource source, int subject) override;
private:
    void ShowPrice();
    void GetReward();
    void GetAdReward();

    Ref<AutoTranslation> m_Line;
    Ref<engine::Text> m_TxtCoin;
    Ref<engine::Button> m_BtnGet, m_BtnFree;
    HireEmpOpenSource m_Source{};
    std::shared_ptr<HireOffer> m_offer;
};
} // namespace game
