#include "tests/play/PurchaseTracker.h"

#include <gtest/gtest.h>

#include "engine/platform/Settings.h"
#include "engine/ui/Button.h"
#include "framework/core/EventSystem.h"
#include "framework/ui/UIMgr.h"
#include "services/ads/SDKUI.h"
#include "services/sdk/SDKEventID.h"

namespace game {
using engine::Settings;

static constexpr std::string_view MISSING = "test_missing_goods"; // a setting, so that the next session can read it

PurchaseTracker::PurchaseTracker()
{
    const auto onDelivery = [](const std::string& item, std::optional<bool>) {
        if (missing() == 0)
            ADD_FAILURE() << item << " was delivered twice or without a purchase";
        Add(-1);
    };
    Listen(Events::OnPurchaseSuccess, this, onDelivery);
}

int PurchaseTracker::missing() { return Settings::Int(MISSING); }
void PurchaseTracker::Add(int count) { Settings::Set(MISSING, missing() + count); }

void PurchaseTracker::WatchStore()
{
    const Ref<AbstractPanel> store = UIMgr::S().FindPanel(SDKUI::StorePanel);
    if (!store || m_store == store->object())
        return;
    m_store = store->object();
    m_store->FindChild("m_BtnBuy")->Find<engine::Button>()->onClick.Add([] { Add(1); });
}
} // namespace game
