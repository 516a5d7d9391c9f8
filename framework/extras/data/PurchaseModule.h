#pragma once
#include <map>
#include <string>
#include <string_view>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// An item that is sold for real money.
struct SoldItem {
    std::string id, serviceKey;
    std::string localPriceString; // formatted by the store; empty if unknown
    int price = 0;                // hundredths
};

enum class PelvaneProductType { Consumable, NonConsumable, Subscription };

// Delivers a bought item by calling the registered service that it names. The code that handles purchases has to call
// this: it doesn't listen for purchases itself, or each would be delivered twice.
class PurchaseModule : public TSingleton<PurchaseModule> {
public:
    void RegisterService(std::string key, Run<const SoldItem&> service);
    bool ProcessPurchaseService(const SoldItem& row) const; // false if no service ran, or it failed
    static std::string GetPriceText(const SoldItem& row);

    void RegisterProductType(std::string item, PelvaneProductType type) { m_types.emplace(std::move(item), type); }
    PelvaneProductType GetProductType(std::string_view item) const; // Consumable, with an error line, if unknown
private:
    std::map<std::string, Run<const SoldItem&>, std::less<>> m_services;
    std::map<std::string, PelvaneProductType, std::less<>> m_types;
};
} // namespace game
