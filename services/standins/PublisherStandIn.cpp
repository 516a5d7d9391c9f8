#include "services/standins/PublisherStandIn.h"

#include <random>

#include "engine/platform/Settings.h"
#include "framework/core/ConfigAsset.h"
#include "framework/core/Timer.h"
#include "framework/data/LanguageTable.h"
#include "framework/ui/UIMgr.h"
#include "services/ads/SDKUI.h"
#include "services/sdk/SDKConfig.h"
#include "services/standins/AdBoxPanel.h"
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

Mood& PublisherStandIn::mood()
{
    static Mood mood = SDKConfig::S().standInMood;
    return mood;
}

void PublisherStandIn::Tell(std::function<void()> answer)
{
    constexpr float LATE = 8; // seconds
    const auto tell = [this, answer] { Answer(answer); };
    switch (mood()) {
    case Mood::Silent:
    case Mood::Gone: return;
    case Mood::Late: Timer::S().Post2Really({this, tell}, LATE); return;
    case Mood::Twice: tell(); [[fallthrough]];
    default: tell();
    }
}

void PublisherStandIn::TellOfAd(AdKind kind, AdEvent event)
{
    Tell([this, kind, event] { onAdEvent(kind, event); });
}

void PublisherStandIn::LoadAd(AdKind kind)
{
    constexpr float SECONDS = 0.5f;
    const auto load = [this, kind] {
        if (mood() == Mood::Refusing)
            return TellOfAd(kind, AdEvent::LoadFail);
        m_loaded.insert(kind);
        TellOfAd(kind, AdEvent::Loaded);
    };
    Timer::S().Post2Really({this, load}, SECONDS);
}

void PublisherStandIn::ShowAd(AdKind kind, std::string_view)
{
    if (mood() == Mood::Refusing || m_loaded.erase(kind) == 0)
        return TellOfAd(kind, AdEvent::ShowFail);
    if (mood() == Mood::Silent)
        return;
    if (isFullScreen(kind))
        return ShowFullScreen(kind);
    if (kind != AdKind::NativeAD)
        UIMgr::S().OpenTopPanel(Panels::AdBoxPanel, kind, m_boxes[kind]);
    TellOfAd(kind, AdEvent::ShowSuccess);
}

void PublisherStandIn::ShowFullScreen(AdKind kind)
{
    const bool isPaying = isRewarded(kind);
    const auto closed = [this, kind, isPaying](bool isEarned) {
        TellOfAd(kind, isPaying && isEarned ? AdEvent::CloseRewarded : AdEvent::Close);
    };
    UIMgr::S().OpenTopPanel(Panels::AdCardPanel, isPaying ? 5.0f : 0.0f, Run<bool>(this, closed));
    if (mood() != Mood::Gone)
        return TellOfAd(kind, AdEvent::ShowSuccess);
    constexpr float SECONDS = 2;
    Answer([this, kind] { onAdEvent(kind, AdEvent::ShowSuccess); });
    Timer::S().Post2Really({this, [] { UIMgr::S().ClosePanelAsUIID(SDKUI::AdCardPanel); }}, SECONDS);
}

void PublisherStandIn::PlaceAd(AdKind kind, const AdBox& box)
{
    m_boxes[kind] = box;
    AdBoxPanel::Place(kind, box);
}

void PublisherStandIn::HideAd(AdKind kind) { AdBoxPanel::Hide(kind); }

NativeAd PublisherStandIn::nativeAd() const
{
    using engine::Assets, engine::Sprite;
    return {.adTitle = TDLanguageTable::Get("Advert_line"),
            .socialContext = TDLanguageTable::Get("Advert_others"),
            .callToAction = TDLanguageTable::Get("Btn_ok"),
            .iconSprite = Assets::Load<Sprite>("Icon_Box"),
            .coverImage = Assets::Load<Sprite>("ui_boat")};
}

void PublisherStandIn::ShowBanner(bool isShown)
{
    if (isShown)
        UIMgr::S().OpenBottomPanel(Panels::AdBannerPanel);
    else
        UIMgr::S().ClosePanelAsUIID(SDKUI::AdBannerPanel);
}

void PublisherStandIn::GetProducts()
{
    UpdateMembership();
    const auto products = mood() == Mood::Refusing ? Products() : LoadConfig<Products>("Products");
    Tell([this, products] { onProductList(products.list); });
}

void PublisherStandIn::PayNow(const PelvanePaymentInfo& product)
{
    if (mood() == Mood::Silent)
        return;
    if (mood() == Mood::Refusing || std::exchange(m_isStoreOpen, true))
        return Tell([this, item = product.item] { onPayment(PaymentEvent::PaymentFAILED, {"", item}); });
    const auto closed = [this, item = product.item](bool isBought) { OnStoreClosed(item, isBought); };
    UIMgr::S().OpenTopPanel(Panels::StorePanel, product, Run<bool>(this, closed));
}

void PublisherStandIn::OnStoreClosed(const std::string& item, bool isBought)
{
    m_isStoreOpen = false;
    if (!isBought)
        return Tell([this, item] { onPayment(PaymentEvent::PaymentCANCEL, {"", item}); });
    if (item == MEMBERSHIP) {
        Settings::Set(MEMBER_UNTIL, (Clock::now() + 7 * 86400.0).text());
        UpdateMembership();
    }
    const PelvaneOrderInfo order{std::to_string(Clock::now().ticks()), item};
    Orders orders = Orders::Read();
    orders.list.push_back(order);
    orders.Write();
    Tell([this, order] { onPayment(PaymentEvent::PaymentSUCCESS, order); });
}

void PublisherStandIn::CheckOrder()
{
    if (mood() != Mood::Refusing)
        for (const PelvaneOrderInfo& order : Orders::Read().list)
            Tell([this, order] { onMissOrder(order); });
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
        UIMgr::S().OpenPanel(Panels::LetterPanel);
    else if (page == PublisherPage::Privacy)
        UIMgr::S().OpenPanel(Panels::ReadingPanel, "Setting_privacy", "Privacy_text");
    else
        UIMgr::S().OpenPanel(Panels::ReadingPanel, "Setting_terms", "Terms_text");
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

void PublisherStandIn::Report(std::string_view call, std::string_view value, std::string_view more)
{
    ReportLog::Write(call, value, more.empty() ? EventMap() : EventMap{{"text", more}});
}
} // namespace game
