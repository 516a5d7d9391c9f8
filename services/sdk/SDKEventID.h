#pragma once

namespace game {
// What the outside services tell the game.
enum class SDKEventID {
    OnNoAdModeChange = 2000001,
    OnShareImageFinish = 2000011,
    OnPurchaseInitSuccess = 2000012, // the product list has come: prices are known
    OnPurchaseSuccess = 2000014,     // a product was paid for: its item; and true for an order of an earlier session
    OnSDKConfSuccFetched = 2000031,  // it is known which advert has brought the player
    OnSevrinABAllFetch = 2000032,    // the values of an experiment have come
    OnMixViewViewShowed = 2000034,
    OnPemissionCallBack = 2000035, // the services that had to wait for the player's leave have started
};
} // namespace game
