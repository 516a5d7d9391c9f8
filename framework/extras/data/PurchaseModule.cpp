/*
 * Finds the service and the product type for a sold item in two maps that other code fills, and
 * makes the text of its price.
 */
#include "framework/extras/data/PurchaseModule.h"

#include "framework/core/Log.h"

namespace game {
void PurchaseModule::RegisterService(std::string key, Run<const SoldItem&> service)
{
    // A second service for the same key replaces the first.
    m_services[std::move(key)] = std::move(service);
}

bool PurchaseModule::ProcessPurchaseService(const SoldItem& row) const
{
    if (row.serviceKey.empty())
        return false;
    const auto service = m_services.find(row.serviceKey);
    if (service != m_services.end())
        return Guard(row.serviceKey, [&] { service->second(row); });
    Log::e("Invalid Purchase Service Name:{0}", row.serviceKey);
    return false;
}

PelvaneProductType PurchaseModule::GetProductType(std::string_view item) const
{
    if (const auto known = m_types.find(item); known != m_types.end())
        return known->second;
    Log::e("The product {0} has no registered type", item);
    return PelvaneProductType::Consumable;
}

std::string PurchaseModule::GetPriceText(const SoldItem& row)
{
    // An item with price 0 and no text from the store gets an empty text.
    if (!row.localPriceString.empty() || row.price == 0)
        return row.localPriceString;
    // The conversion to double keeps the cents: 99 becomes 0.99, where a division of integers
    // would give 0.
    return Format("${0}", double(row.price) / 100);
}
} // namespace game
