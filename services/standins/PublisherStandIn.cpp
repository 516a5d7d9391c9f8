#include "services/standins/PublisherStandIn.h"

#include <random>

#include "engine/platform/Settings.h"
#include "framework/core/ConfigAsset.h"
#include "framework/core/Timer.h"
#include "framework/ui/UIMgr.h"
#include "services/ads/SDKUI.h"
#include "services/sdk/SDKConfig.h"
#include "services/standins/ReportLog.h"

namespace game {
using engine::Settings;

namespace {
struct Products { // content/config/Products.json
    std::vector<PelvanePaymentInfo> list;
    RECORD(Products, list)
};

// The store's books, in the settings: what is paid for and not settled yet.
struct Orders {
    std::vector<PelvaneOrderInfo> list;
    RECORD(Orders, list)

    static constexpr std::string_view KEY = "standin_orders";
    static Orders Read()
    {
        Orders orders;
        if (const std::string text = Settings::Text(KEY); !text.empty())
            engine::ReadJson(text, orders);
        return orders;
    }
    void Write() const
    {
        Settings::Set(KEY, engine::WriteJson(*this));
        Settings::Save();
    }
};

// Memberships last a week.
constexpr std::string_view MEMBERSHIP = "2001", MEMBER_UNTIL = "standin_member_until";

void UpdateMembership()
{
    Settings::Set("subscribe", int(Clock::now() < DateTime::Parse(Settings::Text(MEMBER_UNTIL))));
}
} // namespace

PublisherSdk& PublisherSdk::S()
{
    static PublisherSdk& sdk = *new PublisherStandIn;
    return sdk;
}

void PublisherStandIn::ReportAd(AdKind kind, AdEvent event)
{
    Answer([this, kind, event] { onAdEvent(kind, event); });
}

void PublisherStandIn::LoadAd(AdKind kind)
{
    constexpr float SECONDS = 0.5f;
    const auto load = [this, kind] {
        m_loaded.insert(kind);
        ReportAd(kind, AdEvent::Loaded);
    };
    Timer::S().Post2Really({this, load}, SECONDS);
}

void PublisherStandIn::ShowAd(AdKind kind, std::string_view)
{
    if (m_loaded.erase(kind) == 0)
        return ReportAd(kind, AdEvent::ShowFail);
    ReportAd(kind, AdEvent::ShowSuccess);
    const bool isPaying = kind == AdKind::RewardVideo;
    const auto closed = [this, kind, isPaying](const Args& args) {
        ReportAd(kind, isPaying && args.Bool(0) ? AdEvent::CloseRewarded : AdEvent::Close);
    };
    UIMgr::S().OpenTopPanel(SDKUI::AdCardPanel, {isPaying ? 5 : 0, Run<const Args&>(this, closed)});
}

void PublisherStandIn::ShowBanner(bool isShown)
{
    if (isShown)
        UIMgr::S().OpenBottomPanel(SDKUI::AdBannerPanel);
    else
        UIMgr::S().ClosePanelAsUIID(SDKUI::AdBannerPanel);
}

void PublisherStandIn::GetProducts()
{
    UpdateMembership();
    Answer([this, products = LoadConfig<Products>("Products").list] { onProductList(products); });
}

void PublisherStandIn::PayNow(const PelvanePaymentInfo& product)
{
    if (std::exchange(m_isStoreOpen, true))
        return Answer([this, item = product.item] { onPayment(PaymentEvent::PaymentFAILED, {"", item}); });
    const auto closed = [this, item = product.item](const Args& args) { OnStoreClosed(item, args.Bool(0)); };
    UIMgr::S().OpenTopPanel(SDKUI::StorePanel, {product, Run<const Args&>(this, closed)});
}

void PublisherStandIn::OnStoreClosed(const std::string& item, bool isBought)
{
    m_isStoreOpen = false;
    if (!isBought)
        return Answer([this, item] { onPayment(PaymentEvent::PaymentCANCEL, {"", item}); });
    if (item == MEMBERSHIP) {
        Settings::Set(MEMBER_UNTIL, (Clock::now() + 7 * 86400.0).text());
        UpdateMembership();
    }
    const PelvaneOrderInfo order{std::to_string(Clock::now().ticks()), item};
    Orders orders = Orders::Read();
    orders.list.push_back(order);
    orders.Write();
    Answer([this, order] { onPayment(PaymentEvent::PaymentSUCCESS, order); });
}

void PublisherStandIn::CheckOrder()
{
    for (const PelvaneOrderInfo& order : Orders::Read().list)
        Answer([this, order] { onMissOrder(order); });
}

void PublisherStandIn::SettleOrder(const PelvaneOrderInfo& order)
{
    Orders orders = Orders::Read();
    std::erase_if(orders.list, [&order](const PelvaneOrderInfo& known) { return known.orderId == order.orderId; });
    orders.Write();
}

void PublisherStandIn::OpenPage(PublisherPage page)
{
    if (page == PublisherPage::Feedback)
        UIMgr::S().OpenPanel(SDKUI::LetterPanel);
    else if (page == PublisherPage::Privacy)
        UIMgr::S().OpenPanel(SDKUI::ReadingPanel, {"Setting_privacy", "Privacy_text"});
    else
        UIMgr::S().OpenPanel(SDKUI::ReadingPanel, {"Setting_terms", "Terms_text"});
}

int PublisherStandIn::deviceId() const
{
    constexpr std::string_view KEY = "device_id";
    constexpr int LEAST = 10'000'000;
    if (Settings::Int(KEY) < LEAST)
        Settings::Set(KEY, LEAST + int(std::random_device{}() % (9 * LEAST)));
    return Settings::Int(KEY);
}

std::string PublisherStandIn::CloudConfig(std::string_view key, std::string_view fallback) const
{
    const auto& flags = SDKConfig::S().cloudConfig;
    const auto flag = flags.find(std::string(key));
    return flag == flags.end() ? std::string(fallback) : flag->second;
}

void PublisherStandIn::Report(std::string_view call, std::string_view value) { ReportLog::Write(call, value); }
} // namespace game
