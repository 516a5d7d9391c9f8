#pragma once
#include "framework/ui/Panel.h"

namespace game {
enum class AdKind;
enum class PelBannerLocation;
struct AdBox;
struct AdRequest;
struct PelvanePaymentInfo;

// Panels of the external services.
// clang-format off
enum class SDKUI {
    MIN = 200000, AdTestPanel, FBTestPanel, NativeBannerTestPanel, AdDisplayer, NativeAdPanel, FBLoginPanel,
    FBLogoutPanel, FBPlayerInfoPanel, FBRankPanel, CrossExtensionPanel, NativeAdHandlerPanel, OfficialVersionAdPanel,
    PromotePanel, VideoADPanel, AdCardPanel, AdBannerPanel, StorePanel, ReadingPanel, LetterPanel, AdBoxPanel
};
// clang-format on

namespace Panels {
inline constexpr Panel<> AdTestPanel{SDKUI::AdTestPanel};
inline constexpr Panel<> NativeBannerTestPanel{SDKUI::NativeBannerTestPanel};
inline constexpr Panel<> CrossExtensionPanel{SDKUI::CrossExtensionPanel};
inline constexpr Panel<> VideoADPanel{SDKUI::VideoADPanel};
inline constexpr Panel<AdRequest> AdDisplayer{SDKUI::AdDisplayer};
inline constexpr Panel<std::string> NativeAdPanel{SDKUI::NativeAdPanel}; // the name of an AdInterface
inline constexpr Panel<AdKind, AdBox> AdBoxPanel{SDKUI::AdBoxPanel};
inline constexpr Panel<PelBannerLocation> AdBannerPanel{SDKUI::AdBannerPanel};
// Seconds until the reward is earned, or 0 without a reward. The callback runs when the card has closed, and receives
// whether the reward was earned.
inline constexpr Panel<float, Run<bool>> AdCardPanel{SDKUI::AdCardPanel};
inline constexpr Panel<PelvanePaymentInfo, Run<bool>> StorePanel{SDKUI::StorePanel}; // callback: whether it was bought
inline constexpr Panel<std::string, std::string> ReadingPanel{SDKUI::ReadingPanel};  // the keys of its title and text
inline constexpr Panel<> LetterPanel{SDKUI::LetterPanel};
} // namespace Panels
} // namespace game

template <> struct engine::EnumSpans<game::SDKUI> {
    static constexpr std::pair<int, int> spans[] = {{200000, 200020}};
};
