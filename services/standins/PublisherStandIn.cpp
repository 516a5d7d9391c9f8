#include "services/standins/PublisherStandIn.h"

#include <algorithm>
#include <random>

#include "engine/platform/Settings.h"
#include "engine/scene/Frame.h"
#include "framework/core/ConfigFile.h"
#include "framework/core/Timer.h"
#include "framework/data/LanguageTable.h"
#include "framework/ui/UIMgr.h"
#include "services/ads/SDKUI.h"
#include "services/sdk/SDKConfig.h"
#include "services/standins/AdBoxPanel.h"
#include "services/standins/ReportLog.h"

namespace game {
using engine::Settings;

constexpr int SUCCESS = 1, FAILED = 0; // the library's codes for everything except ads and payments

namespace {
struct Products { // content/config/Products.json
    std::vector<PelvanePaymentInfo> list;
    RECORD(Products, list)
};

// The store's records, in the settings: orders that are paid for but not settled yet.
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

StandInBehaviour& PublisherStandIn::behaviour()
{
    static StandInBehaviour behaviour = SDKConfig::S().standInMood;
    return behaviour;
}

void PublisherStandIn::Reply(const std::function<void()>& answer)
{
    constexpr float LATE = 8; // seconds
    switch (behaviour()) {
    case StandInBehaviour::Silent:
    case StandInBehaviour::Gone: return;
    case StandInBehaviour::Late: Timer::S().Post2Really({this, answer}, LATE); return;
    case StandInBehaviour::Twice: answer(); [[fallthrough]];
    default: answer();
    }
}

void PublisherStandIn::Reply(PublisherFlag flag, int code, const std::string& message)
{
    Reply([this, flag, code, message] { onCallbackAdToGame(int(flag), code, message); });
}

// The publisher's library has flags for three kinds. The others come from a partner's library.
void PublisherStandIn::SendAdEvent(AdKind kind, AdEvent event)
{
    switch (kind) {
    case AdKind::Interstitial: return onCallbackAdToGame(int(PublisherFlag::Interstitial), int(event), "");
    case AdKind::RewardVideo: return onCallbackAdToGame(int(PublisherFlag::Video), int(event), "");
    case AdKind::NativeAD: return onCallbackAdToGame(int(PublisherFlag::Native), int(event), "");
    default: Answer([this, kind, event] { onAdEvent(kind, event); });
    }
}

void PublisherStandIn::AnswerAd(AdKind kind, AdEvent event)
{
    Reply([this, kind, event] { SendAdEvent(kind, event); });
}

void PublisherStandIn::Pay(AdKind kind)
{
    constexpr double DOLLARS = 0.001;
    Answer([this, kind] { onAdPaid(kind, {"stand-in", DOLLARS}); });
}

void PublisherStandIn::LoadAd(AdKind kind)
{
    constexpr float SECONDS = 0.5f;
    const auto load = [this, kind] {
        if (behaviour() == StandInBehaviour::Refusing)
            return AnswerAd(kind, AdEvent::LoadFail);
        m_loaded.insert(kind);
        AnswerAd(kind, AdEvent::Loaded);
    };
    Timer::S().Post2Really({this, load}, SECONDS);
}

void PublisherStandIn::ShowAd(AdKind kind, std::string_view)
{
    if (behaviour() == StandInBehaviour::Refusing || m_loaded.erase(kind) == 0)
        return AnswerAd(kind, AdEvent::ShowFail);
    if (behaviour() == StandInBehaviour::Silent)
        return;
    if (isFullScreen(kind))
        return ShowFullScreen(kind);
    if (kind != AdKind::NativeAD)
        UIMgr::S().OpenTopPanel(Panels::AdBoxPanel, kind, m_boxes[kind]);
    AnswerAd(kind, AdEvent::ShowSuccess);
    Pay(kind);
}

void PublisherStandIn::ShowFullScreen(AdKind kind)
{
    const bool isPaying = isRewarded(kind);
    const auto closed = [this, kind, isPaying](bool isEarned) {
        AnswerAd(kind, isPaying && isEarned ? AdEvent::CloseRewarded : AdEvent::Close);
    };
    UIMgr::S().OpenTopPanel(Panels::AdCardPanel, isPaying ? 5.0f : 0.0f, Run<bool>(this, closed));
    Pay(kind);
    if (behaviour() != StandInBehaviour::Gone)
        return AnswerAd(kind, AdEvent::ShowSuccess);
    constexpr float SECONDS = 2;
    SendAdEvent(kind, AdEvent::ShowSuccess);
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

void PublisherStandIn::ShowBanner(bool isShown, PelBannerLocation where)
{
    if (!isShown)
        return UIMgr::S().ClosePanelAsUIID(SDKUI::AdBannerPanel);
    UIMgr::S().OpenBottomPanel(Panels::AdBannerPanel, where);
    Reply(PublisherFlag::Banner, SUCCESS);
    Pay(AdKind::Banner);
}

void PublisherStandIn::GetProducts(const std::vector<std::string>& items)
{
    UpdateMembership();
    if (behaviour() == StandInBehaviour::Refusing)
        return Reply(PublisherFlag::ProductList, FAILED);
    std::string list;
    for (const PelvanePaymentInfo& product : LoadConfig<Products>("Products").list)
        if (items.empty() || std::ranges::find(items, product.item) != items.end())
            list += (list.empty() ? "" : ",") + engine::WriteJson(product);
    Reply(PublisherFlag::ProductList, SUCCESS, engine::WriteJson(PelvaneProductResponse{"[" + list + "]"}));
}

void PublisherStandIn::AnswerPayment(PaymentEvent event, const PelvaneOrderInfo& order)
{
    Reply(PublisherFlag::Payment, int(event), engine::WriteJson(order));
}

void PublisherStandIn::PayNow(const PelvanePaymentInfo& product)
{
    if (behaviour() == StandInBehaviour::Silent)
        return;
    if (behaviour() == StandInBehaviour::Refusing || std::exchange(m_isStoreOpen, true))
        return AnswerPayment(PaymentEvent::PaymentFAILED, {"", product.item});
    const auto closed = [this, product](bool isBought) { OnStoreClosed(product, isBought); };
    UIMgr::S().OpenTopPanel(Panels::StorePanel, product, Run<bool>(this, closed));
}

void PublisherStandIn::OnStoreClosed(const PelvanePaymentInfo& product, bool isBought)
{
    m_isStoreOpen = false;
    PelvaneOrderInfo order{.item = product.item, .payExtand = product.payExtand};
    if (!isBought)
        return AnswerPayment(PaymentEvent::PaymentCANCEL, order);
    if (product.item == MEMBERSHIP) {
        Settings::Set(MEMBER_UNTIL, (Clock::now() + 7 * 86400.0).text());
        UpdateMembership();
    }
    order.orderId = std::to_string(Clock::now().ticks());
    Orders orders = Orders::Read();
    orders.list.push_back(order);
    orders.Write();
    AnswerPayment(PaymentEvent::PaymentSUCCESS, order);
}

void PublisherStandIn::CheckOrder()
{
    if (behaviour() != StandInBehaviour::Refusing)
        for (const PelvaneOrderInfo& order : Orders::Read().list)
            Reply(PublisherFlag::MissOrder, SUCCESS, engine::WriteJson(order));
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

void PublisherStandIn::OpenPromotion() { UIMgr::S().OpenPanel(Panels::CrossExtensionPanel); }

void PublisherStandIn::ExitGame() { engine::Frame::RequestQuit(); }

void PublisherStandIn::ThirdLogin(ThirdPlatform platform)
{
    constexpr int LOGGED_IN = 0, REFUSED = 1;
    const PelThirdUserInfo user{.userName = std::string(engine::EnumName(platform)),
                                .deviceId = std::to_string(deviceId())};
    Reply(PublisherFlag::Login, behaviour() == StandInBehaviour::Refusing ? REFUSED : LOGGED_IN,
          engine::WriteJson(user));
}

void PublisherStandIn::SetAccountId(std::string_view account) { ReportLog::Write("setAccountId", account); }

void PublisherStandIn::CheckWordsUsable(const std::string&)
{
    Reply(PublisherFlag::SensitiveWords, behaviour() == StandInBehaviour::Refusing ? FAILED : SUCCESS);
}

int PublisherStandIn::deviceId() const
{
    constexpr std::string_view KEY = "device_id";
    constexpr int MINIMUM = 10'000'000;
    if (Settings::Int(KEY) < MINIMUM)
        Settings::Set(KEY, MINIMUM + int(std::random_device{}() % (9 * MINIMUM)));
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
