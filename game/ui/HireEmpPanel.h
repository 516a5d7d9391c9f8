#pragma once
#include <functional>
#include <memory>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractAnimPanel.h"

namespace game {
enum class HireEmpOpenSource { UnlockBuildingEmp, UnlockFactoryEmp };

// A worker on offer, hired at most once, whatever became of the dialog.
struct HireOffer {
    std::int64_t price = 0;
    std::function<bool()> canPay;
    std::function<void()> hire;

    void Take()
    {
        if (const auto once = std::exchange(hire, nullptr))
            once();
    }
};

// Offers one worker. Opened with [UnlockBuildingEmp, building, what unlocks it] or [UnlockFactoryEmp, upgrade].
class HireEmpPanel : public AbstractAnimPanel {
    COMPONENT(HireEmpPanel, AbstractAnimPanel, m_TxtCoin, m_BtnClose, m_BtnGet)
protected:
    void OnUIInit() override;
    void OnPanelOpen(const Args& args) override;
    void OnPanelHideComplete() override { CloseSelfPanel(); }
private:
    void GetReward();

    Ref<engine::Text> m_TxtCoin;
    Ref<engine::Button> m_BtnClose, m_BtnGet;
    HireOffer m_offer;
};
} // namespace game
