#pragma once
#include <map>
#include <string>
#include <string_view>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// Something that is sold for real money.
struct SoldItem {
    std::string id, serviceKey;
    std::string localPriceString; // as the store writes it; none: it doesn't know
    int price = 0;                // hundredths
};

enum class PelvaneProductType { Consumable, NonConsumable, Subscription };

// Turns a bought item into a call of the service that it names, once whoever delivers purchases says so: by itself this
// listens to none, or each would be delivered twice. Only what has been registered can be called.
class PurchaseModule : public TSingleton<PurchaseModule> {
public:
    void RegisterService(std::string key, Run<const SoldItem&> service);
    bool ProcessPurchaseService(const SoldItem& row) const; // false when nothing has run, or it failed
    static std::string GetPriceText(const SoldItem& row);

    void RegisterProductType(std::string item, PelvaneProductType type) { m_types.emplace(std::move(item), type); }
    PelvaneProductType GetProductType(std::string_view item) const; // used up, after an error line, when nobody said
private:
    std::map<std::string, Run<const SoldItem&>, std::less<>> m_services;
    std::map<std::string, PelvaneProductType, std::less<>> m_types;
};
} // namespace game
