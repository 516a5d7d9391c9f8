#pragma once
#include "engine/base/EnumNames.h"

namespace game {
// Panels of the outside services.
// clang-format off
enum class SDKUI {
    MIN = 200000, AdTestPanel, FBTestPanel, NativeBannerTestPanel, AdDisplayer, NativeAdPanel, FBLoginPanel,
    FBLogoutPanel, FBPlayerInfoPanel, FBRankPanel, CrossExtensionPanel, NativeAdHandlerPanel, OfficialVersionAdPanel,
    PromotePanel, VideoADPanel, AdCardPanel, AdBannerPanel, StorePanel, ReadingPanel, LetterPanel, AdBoxPanel
};
// clang-format on
} // namespace game

template <> struct engine::EnumSpans<game::SDKUI> {
    static constexpr std::pair<int, int> spans[] = {{200000, 200020}};
};
