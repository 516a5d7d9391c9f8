#pragma once
#include <string>

#include "engine/base/EnumNames.h"
#include "framework/core/Event.h"

namespace game {
enum class SDKEventID {
    OnNoAdModeChange = 2000001,
    OnShareImageFinish = 2000011,
    OnPurchaseInitSuccess = 2000012,
    OnPurchaseSuccess = 2000014,
    OnPurchaseRestore = 2000020,
    OnSDKConfSuccFetched = 2000031,
    OnSevrinABAllFetch = 2000032,
    OnMixViewViewShowed = 2000034,
    OnPemissionCallBack = 2000035,
    ShowMixView = 2000036,
};

// Events from the external services.
namespace Events {
inline constexpr Event<> OnNoAdModeChange{SDKEventID::OnNoAdModeChange};
// The product list has arrived, so the prices are known.
inline constexpr Event<> OnPurchaseInitSuccess{SDKEventID::OnPurchaseInitSuccess};
// A product was paid for: its item, and true for an order from an earlier session.
inline constexpr Event<std::string, std::optional<bool>> OnPurchaseSuccess{SDKEventID::OnPurchaseSuccess};
// The publisher has restored an earlier order, possibly from another device: its item.
inline constexpr Event<std::string> OnPurchaseRestore{SDKEventID::OnPurchaseRestore};
// It is now known which ad brought the player.
inline constexpr Event<> OnSDKConfSuccFetched{SDKEventID::OnSDKConfSuccFetched};
// An ad has appeared below a dialog, which makes room for it.
inline constexpr Event<> ShowMixView{SDKEventID::ShowMixView};

// Nothing listens to these yet.
inline constexpr Event<> OnShareImageFinish{SDKEventID::OnShareImageFinish};
inline constexpr Event<> OnSevrinABAllFetch{SDKEventID::OnSevrinABAllFetch}; // the values of an A/B test have arrived
inline constexpr Event<> OnMixViewViewShowed{SDKEventID::OnMixViewViewShowed};
// The services that had to wait for the player's permission have started.
inline constexpr Event<> OnPemissionCallBack{SDKEventID::OnPemissionCallBack};
} // namespace Events
} // namespace game

template <> struct engine::EnumSpans<game::SDKEventID> {
    static constexpr std::pair<int, int> spans[] = {{2000001, 2000036}};
};
