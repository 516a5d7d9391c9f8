#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/Singleton.h"
#include "services/sdk/PublisherSdk.h"

namespace game {
// Handles all real-money purchases. Sends Events::OnPurchaseSuccess for each paid product. The order is settled with
// the publisher only after the listeners have delivered the product and everything is saved. Otherwise it is reported
// again next time.
class PurchaseMgr : public TSingleton<PurchaseMgr> {
public:
    void Init(); // waits until the publisher opens the store, then requests the products
    bool IsIapOpen() const;
    bool IsIapInit() const { return !m_productList.empty() && IsIapOpen(); }
    void AskForProducts(); // no-op if they are already known

    bool DoPurchase(std::string_view item); // false, with a message to the player, if the store doesn't respond
    const PelvanePaymentInfo* FindInfo(std::string_view item) const; // null if it isn't sold
    std::string GetItemPrice(std::string_view item) const;           // "..." while unknown
    float GetItemPriceYuan(std::string_view item) const;             // 0 while unknown
    bool IsItemReceipt(std::string_view item) const;                 // has it been paid for?
    bool IsSubscribedTo(std::string_view item) const;
private:
    void OnProductList(std::vector<PelvanePaymentInfo> products);
    void OnPayment(PaymentEvent event, PelvaneOrderInfo order);
    void OnMissOrder(const PelvaneOrderInfo& order);
    void OnRecover(PaymentEvent event, const PelvaneOrderInfo& order);
    void ProcessOrder(std::string_view stage, const PelvaneOrderInfo& order, bool isLate);
    bool Deliver(const PelvaneOrderInfo& order, bool isLate);
    void ReportSuccess(const std::string& item) const;
    void ReportFailure(PaymentEvent event, const std::string& item) const;

    std::vector<PelvanePaymentInfo> m_productList;
    std::string m_CurrentPurchasingID;
    double m_PurchaseRequestTime = 0;
};
} // namespace game
