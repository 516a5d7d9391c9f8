#pragma once

namespace game {
// What the outside services tell the game.
enum class SDKEventID {
    OnPurchaseInitSuccess = 2000012, // the product list has come: prices are known
    OnPurchaseSuccess = 2000014,     // a product was paid for: its item; and true for an order of an earlier session
};
} // namespace game
