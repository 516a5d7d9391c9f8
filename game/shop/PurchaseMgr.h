#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/Singleton.h"
#include "services/sdk/PublisherSdk.h"

namespace game {
// The one road to what costs real money. A paid product is announced by Events::OnPurchaseSuccess; only when its
// listeners have delivered it and all is saved does the publisher hear so. Otherwise he reports the order again next
// time.
class PurchaseMgr : public TSingleton<PurchaseMgr> {
public:
    void Init(); // waits until the publisher opens the store, then asks for the products
    bool IsIapOpen() const;
    bool IsIapInit() const { return !m_productList.empty() && IsIapOpen(); }
    void AskForProducts(); // nothing when they are known

    bool DoPurchase(std::string_view item); // false, and the player hears so, while the store doesn't answer
    const PelvanePaymentInfo* FindInfo(std::string_view item) const; // null when it isn't sold
    std::string GetItemPrice(std::string_view item) const;           // "..." as long as it isn't known
    float GetItemPriceYuan(std::string_view item) const;             // 0 as long as it isn't known
    bool IsItemReceipt(std::string_view item) const;                 // it was paid for
    bool IsSubscribedTo(std::string_view item) const;
private:
    void OnProductList(std::vector<PelvanePaymentInfo> products);
    void OnPayment(PaymentEvent event, PelvaneOrderInfo order);
    void OnMissOrder(const PelvaneOrderInfo& order);
    void OnRecover(PaymentEvent event, const PelvaneOrderInfo& order);
    void Follow(std::string_view stage, const PelvaneOrderInfo& order, bool isLate);
    bool Deliver(const PelvaneOrderInfo& order, bool isLate);
    void ReportSuccess(const std::string& item) const;
    void ReportFailure(PaymentEvent event, const std::string& item) const;

    std::vector<PelvanePaymentInfo> m_productList;
    std::string m_CurrentPurchasingID;
    double m_PurchaseRequestTime = 0;
};
} // namespace game
