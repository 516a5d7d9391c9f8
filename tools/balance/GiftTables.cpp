#include "tools/balance/GiftTables.h"

#include <algorithm>
#include <map>

#include "framework/core/Helper.h"
#include "tools/balance/JsonFile.h"

namespace balance {
using game::Helper;

// Reduced records, since the game's own ones would also load pictures.
struct Product {
    std::string productId, type, rewardAmount;
    std::int64_t costAmount = 0;
    RECORD(Product, productId, type, rewardAmount, costAmount)
};
struct Products {
    std::vector<Product> productConfs;
    RECORD(Products, productConfs)
};
struct SignedDay {
    std::string rewardType, rewardInfo;
    RECORD(SignedDay, rewardType, rewardInfo)
};
struct SignedDays {
    std::vector<SignedDay> rewardConf;
    RECORD(SignedDays, rewardConf)
};

static std::map<std::string, ManagerDraw, std::less<>> ReadDraws()
{
    std::map<std::string, ManagerDraw, std::less<>> draws;
    for (const Product& product : ReadFile<Products>("content/config/IapItemConfig.json").productConfs) {
        if (product.type != "MgrLottery")
            continue;
        const std::vector<std::string> parts = Helper::Split(product.rewardAmount, '|');
        ManagerDraw& draw = draws[product.productId];
        draw.gems = product.costAmount;
        for (const std::string& row : Helper::String2ListString(parts.front(), ';'))
            draw.tickets.push_back(Helper::String2IntArray(row, ','));
        draw.coins = parts.size() > 1 ? Helper::String2Int64(parts[1]) : 0;
    }
    return draws;
}

const ManagerDraw& DrawOf(std::string_view product)
{
    static const auto draws = ReadDraws();
    const auto found = draws.find(product);
    if (found == draws.end())
        throw std::out_of_range("the shop has no managers under " + std::string(product));
    return found->second;
}

std::int64_t CoinsOf(std::string_view product)
{
    static const Products products = ReadFile<Products>("content/config/IapItemConfig.json");
    const auto found = std::ranges::find(products.productConfs, product, &Product::productId);
    if (found == products.productConfs.end())
        throw std::out_of_range("the shop has no coins under " + std::string(product));
    return Helper::String2Int64(found->rewardAmount);
}

static std::vector<DayGift> ReadDays()
{
    std::vector<DayGift> gifts;
    for (const SignedDay& day : ReadFile<SignedDays>("content/config/SignItemConfig.json").rewardConf) {
        const std::int64_t amount = Helper::String2Int64(day.rewardInfo);
        gifts.push_back(day.rewardType == "Gem"    ? DayGift{.gems = amount}
                        : day.rewardType == "Coin" ? DayGift{.coins = amount}
                                                   : DayGift{.draw = &DrawOf(day.rewardInfo)});
    }
    return gifts;
}

const std::vector<DayGift>& DayGifts()
{
    static const std::vector<DayGift> gifts = ReadDays();
    return gifts;
}
} // namespace balance
