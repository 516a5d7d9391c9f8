#include "game/shop/PurchaseMgr.h"

#include <algorithm>

#include "engine/base/Json.h"
#include "engine/platform/Settings.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Helper.h"
#include "framework/core/Log.h"
#include "framework/core/Timer.h"
#include "framework/data/LanguageTable.h"
#include "framework/ui/FloatMessage.h"
#include "game/buildings/FarmMgr.h"
#include "game/ids/events/Game.h"
#include "game/ids/events/World.h"
#include "game/records/WorldInfoMgr.h"
#include "game/shop/IapRewardMgr.h"
#include "services/sdk/DataAnalysisMgr.h"
#include "services/sdk/SDKEventID.h"

namespace game {
using engine::Settings;

static std::string ReceiptKey(std::string_view item) { return Format("PelIap_{0}", item); }

static std::vector<std::string>& Delivered() { return WorldInfoMgr::data().packData.deliveredOrders; }

// Placeholder for an order without a number. Stays until the publisher reports the number or the same product is bought
// again.
static std::string Unnumbered(std::string_view item) { return Format("? {0}", item); }

// Records a delivery. Returns false if the order was delivered before. Gifts without a number can be delivered
// repeatedly.
static bool RecordDelivery(const PelvaneOrderInfo& order, bool isLate)
{
    const bool isNumbered = !order.orderId.empty();
    const std::string unnumbered = Unnumbered(order.item), number = isNumbered ? order.orderId : unnumbered;
    if (!isNumbered && isLate)
        return true;
    if (std::ranges::count(Delivered(), number) > 0)
        return false;
    const auto placeholder = std::ranges::find(Delivered(), unnumbered);
    const bool isNew = placeholder == Delivered().end() || order.isGift;
    if (isNew)
        Delivered().push_back(number);
    else
        *placeholder = number;
    return isNew;
}

void PurchaseMgr::Init()
{
    constexpr float SECONDS = 1.5f, TIMEOUT = 60; // seconds until the store is checked again
    if (!IsIapOpen()) {
        Timer::S().Post2Scale({this, &PurchaseMgr::Init}, SECONDS);
        return;
    }
    PublisherSdk& publisher = PublisherSdk::S();
    publisher.onProductList = {this, &PurchaseMgr::OnProductList};
    publisher.onPayment = {this, &PurchaseMgr::OnPayment};
    publisher.onMissOrder = {this, &PurchaseMgr::OnMissOrder};
    publisher.onRecover = {this, &PurchaseMgr::OnRecover};
    Log::i("[PurchaseMgr.Init]IAP Init Success");
    publisher.GetProducts();
    Timer::S().Post2Really({this, &PurchaseMgr::AskForProducts}, TIMEOUT, -1);
    Listen({Events::OnFirstPlayGame, Events::OnSceneLoaded}, &publisher, &PublisherSdk::CheckOrder);
    if (FarmMgr::S().IsWorldReady())
        publisher.CheckOrder();
}

bool PurchaseMgr::IsIapOpen() const
{
    return Helper::String2Bool(PublisherSdk::S().CloudConfig("iap_display", "false"));
}

void PurchaseMgr::AskForProducts()
{
    if (m_productList.empty() && IsIapOpen())
        PublisherSdk::S().GetProducts();
}

void PurchaseMgr::OnProductList(std::vector<PelvanePaymentInfo> products)
{
    if (!products.empty()) // if the store doesn't respond, keep the previous list
        m_productList = std::move(products);
    Send(Events::OnPurchaseInitSuccess);
}

const PelvanePaymentInfo* PurchaseMgr::FindInfo(std::string_view item) const
{
    const auto found = std::ranges::find(m_productList, item, &PelvanePaymentInfo::item);
    return found == m_productList.end() ? nullptr : &*found;
}

std::string PurchaseMgr::GetItemPrice(std::string_view item) const
{
    const PelvanePaymentInfo* const product = FindInfo(item);
    return product && product->price > 0 ? product->priceText() : "...";
}

float PurchaseMgr::GetItemPriceYuan(std::string_view item) const
{
    const PelvanePaymentInfo* const product = FindInfo(item);
    return product ? float(product->price) / 100 : 0;
}

bool PurchaseMgr::IsItemReceipt(std::string_view item) const
{
    return FindInfo(item) && Settings::Int(ReceiptKey(item)) > 0;
}

bool PurchaseMgr::IsSubscribedTo(std::string_view) const { return Settings::Int("subscribe") == 1; }

bool PurchaseMgr::DoPurchase(std::string_view item)
{
    if (m_productList.empty()) {
        Log::i("Purchase Not Init {0}", item);
        AskForProducts();
        FloatMessage::S().ShowMsg(TDLanguageTable::Get("Store_silent"));
        return false;
    }
    const PelvanePaymentInfo* const product = FindInfo(item);
    if (!product) {
        Log::e("No Product has ID{0}", item);
        return false;
    }
    m_CurrentPurchasingID = item;
    if (std::erase(Delivered(), Unnumbered(item)) > 0) // saved right away, in case the game closes before the response
        AutoSaveMgr::S().SaveNow();
    m_PurchaseRequestTime = Clock::real();
    DataAnalysisMgr::S().CustomEvent("s_purchase_request_pelvane", DAPE::ThinkingData, item);
    PublisherSdk::S().PayNow(*product);
    return true;
}

// A success without a product id refers to the current purchase.
void PurchaseMgr::OnPayment(PaymentEvent event, PelvaneOrderInfo order)
{
    const std::string current = std::exchange(m_CurrentPurchasingID, "");
    const std::string_view stage = order.item.empty() ? "_no_message" : "";
    if (order.item.empty())
        order.item = current;
    if (event != PaymentEvent::PaymentSUCCESS)
        return ReportFailure(event, order.item);
    if (order.item.empty())
        Log::w("Payment without a product id: requesting the order");
    else
        ProcessOrder(stage, order, false);
    if (order.item.empty() || order.orderId.empty()) // the publisher reports it again until it is settled
        PublisherSdk::S().CheckOrder();
}

void PurchaseMgr::OnMissOrder(const PelvaneOrderInfo& order)
{
    const bool isGift = order.isGift || order.orderId.empty();
    ProcessOrder(isGift ? "_gift" : "_miss_order", order, true);
}

void PurchaseMgr::OnRecover(PaymentEvent event, const PelvaneOrderInfo& order)
{
    if (event != PaymentEvent::PaymentSUCCESS || order.item.empty())
        return;
    const std::string text = engine::WriteJson(order);
    PelvaneAnalytics::SendIapReward("before", text);
    Send(Events::OnPurchaseRestore, order.item);
    PelvaneAnalytics::SendIapReward("after", text);
}

// Reports the start and end of each stage, so that the publisher can see where an order got stuck.
void PurchaseMgr::ProcessOrder(std::string_view stage, const PelvaneOrderInfo& order, bool isLate)
{
    const std::string text = engine::WriteJson(order);
    PelvaneAnalytics::SendIapReward(Format("before{0}", stage), text);
    if (Deliver(order, isLate))
        PelvaneAnalytics::SendIapReward(Format("after{0}", stage), text);
}

void PurchaseMgr::ReportFailure(PaymentEvent event, const std::string& item) const
{
    DataAnalysisMgr::S().ResetEventMap().AddEventParam("failure_reason", engine::EnumName(event));
    DataAnalysisMgr::S().AddEventParam("product_id", item);
    DataAnalysisMgr::S().CustomEventDic("s_purchase_failed_pelvane", DAPE::ThinkingData);
}

void PurchaseMgr::ReportSuccess(const std::string& item) const
{
    const PelvanePaymentInfo* const product = FindInfo(item);
    DataAnalysisMgr::S().ResetEventMap().AddEventParam("pass_time", float(Clock::real() - m_PurchaseRequestTime));
    DataAnalysisMgr::S()
        .AddEventParam("product_id", item)
        .AddEventParam("purchase_value", product ? std::to_string(product->price) : "");
    DataAnalysisMgr::S().CustomEventDic("s_purchase_success_pelvane", DAPE::ALL);
}

// An order that was delivered before is only settled, since the publisher wasn't notified yet. Without a loaded world
// nothing can be delivered; the publisher is asked again once one is loaded.
bool PurchaseMgr::Deliver(const PelvaneOrderInfo& order, bool isLate)
{
    if (!FarmMgr::S().IsWorldReady())
        return false;
    if (!IapRewardMgr::S().knows(order.item)) { // a later version may know it: the order will be reported again
        Log::e("Product {0} was paid for, but the shop doesn't know it", order.item);
        return false;
    }
    if (RecordDelivery(order, isLate)) {
        Settings::Set(ReceiptKey(order.item), Settings::Int(ReceiptKey(order.item)) + 1);
        if (isLate) {
            Send(Events::OnPurchaseSuccess, order.item, true);
        } else {
            ReportSuccess(order.item);
            Settings::Set("PurchaseUserTag", 1); // marks paying players
            Send(Events::OnPurchaseSuccess, order.item);
        }
    }
    if (!AutoSaveMgr::S().SaveNow())
        return false;
    PublisherSdk::S().SettleOrder(order);
    return true;
}
} // namespace game
