#include <algorithm>

#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Numbers.h"
#include "framework/core/Log.h"
#include "services/sdk/PublisherSdk.h"

// Exchanges JSON with the publisher's library. Its messages are untrusted: unreadable ones are rejected and logged.
namespace game {
using nlohmann::json;

// nullopt if the message is empty or unreadable.
template <class T> static std::optional<T> ReadMessage(const std::string& message)
{
    T record;
    const bool isRead = !message.empty() && engine::ReadJson(message, record);
    return isRead ? std::optional(std::move(record)) : std::nullopt;
}

// Any value as text, since prices can be numbers, too. The second name is used if the first is missing.
static std::string TextOf(const json& product, const char* name, const char* otherwise = "")
{
    const auto found = product.contains(name) ? product.find(name) : product.find(otherwise);
    if (found == product.end() || found->is_null())
        return "";
    return found->is_string() ? found->get<std::string>() : found->dump();
}

static std::optional<int> PriceIn(const std::string& text) // in hundredths
{
    constexpr double MAXIMUM = 1e9;
    const std::optional<double> price = engine::ParseNumber(text);
    return price && *price >= 0 && *price <= MAXIMUM ? std::optional(int(*price)) : std::nullopt;
}

static std::optional<PelvanePaymentInfo> ReadProduct(const json& from)
{
    if (!from.is_object())
        return std::nullopt;
    const std::optional<int> price = PriceIn(TextOf(from, "price", "amount"));
    PelvanePaymentInfo product{.item = TextOf(from, "item"), .name = TextOf(from, "name")};
    if (product.item.empty() || !price)
        return std::nullopt;
    product.price = *price;
    product.goodsId = TextOf(from, "goodsId", "id");
    product.desc = TextOf(from, "desc");
    product.currency = TextOf(from, "currency");
    product.priceDesc = TextOf(from, "amountDesc");
    return product;
}

static std::vector<PelvanePaymentInfo> ReadProducts(const std::string& message)
{
    const json list = json::parse(ReadMessage<PelvaneProductResponse>(message).value_or(PelvaneProductResponse()).list,
                                  nullptr, false);
    std::vector<PelvanePaymentInfo> products;
    if (!list.is_array()) {
        Log::w("The publisher's products can't be read");
        return products;
    }
    for (const json& entry : list)
        if (auto product = ReadProduct(entry))
            products.push_back(std::move(*product));
        else
            Log::w("A product of the publisher has no item or price: it is ignored");
    return products;
}

// An unknown code counts as a failure.
template <class E> static E EventOf(int code, E failure)
{
    return engine::EnumName(E(code)).empty() ? failure : E(code);
}

void PelvaneAnalytics::Event(std::string_view event, const std::map<std::string, std::string>& attributes)
{
    const std::string text = json(attributes).dump(-1, ' ', false, json::error_handler_t::replace);
    PublisherSdk::S().Report("eventMap", event, text);
}

void PublisherSdk::onCallbackAdToGame(int flag, int code, const std::string& message)
{
    Answer([this, flag, code, message] { Read(PublisherFlag(flag), code, message); });
}

void PublisherSdk::Read(PublisherFlag flag, int code, const std::string& message) const
{
    constexpr int SUCCESS = 1, GIFT = 2, LOGGED_IN = 0;
    const auto adEvent = [code] { return EventOf(code, AdEvent::LoadFail); };
    const auto paymentEvent = [code] { return EventOf(code, PaymentEvent::PaymentFAILED); };
    const auto order = [&message] { return ReadMessage<PelvaneOrderInfo>(message); };
    switch (flag) {
    case PublisherFlag::Interstitial: return onAdEvent(AdKind::Interstitial, adEvent());
    case PublisherFlag::Video: return onAdEvent(AdKind::RewardVideo, adEvent());
    case PublisherFlag::Native: return onAdEvent(AdKind::NativeAD, adEvent());
    case PublisherFlag::SensitiveWords: return onWordsChecked(code == SUCCESS);
    case PublisherFlag::Banner: return onBannerShown(code == SUCCESS);
    case PublisherFlag::Payment: return onPayment(paymentEvent(), order().value_or(PelvaneOrderInfo()));
    case PublisherFlag::Recover: return onRecover(paymentEvent(), order().value_or(PelvaneOrderInfo()));
    case PublisherFlag::MissOrder:
        if (auto missed = order()) {
            missed->isGift = code == GIFT;
            onMissOrder(*missed);
        }
        return;
    case PublisherFlag::ProductList:
        return onProductList(code == SUCCESS ? ReadProducts(message) : std::vector<PelvanePaymentInfo>());
    case PublisherFlag::Login:
        return onLogin(code == LOGGED_IN ? ReadMessage<PelThirdUserInfo>(message) : std::nullopt);
    }
    Log::i("Unknown message from the publisher: {0}, {1}", int(flag), code);
}
} // namespace game
