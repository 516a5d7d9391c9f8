#include "tests/play/Receipts.h"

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

Receipts::Receipts()
{
    const auto arrive = [](const std::string& item, std::optional<bool>) {
        if (missing() == 0)
            ADD_FAILURE() << item << " came twice, or he hasn't bought it";
        Add(-1);
    };
    Listen(Events::OnPurchaseSuccess, this, arrive);
}

int Receipts::missing() { return Settings::Int(MISSING); }
void Receipts::Add(int count) { Settings::Set(MISSING, missing() + count); }

void Receipts::WatchStore()
{
    const Ref<AbstractPanel> store = UIMgr::S().FindPanel(SDKUI::StorePanel);
    if (!store || m_store == store->object())
        return;
    m_store = store->object();
    m_store->FindChild("m_BtnBuy")->Find<engine::Button>()->onClick.Add([] { Add(1); });
}
} // namespace game
