#include "services/sdk/SocialAdapter.h"

#include <algorithm>

#include "engine/platform/Web.h"
#include "framework/Engine.h"
#include "services/sdk/DeviceInfo.h"
#include "services/sdk/SDKConfig.h"

namespace game {
static std::string PageOf(std::string_view identifier)
{
    const auto isPlain = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '.' || c == '_';
    };
    return std::ranges::all_of(identifier, isPlain) ? Format("market://details?id={0}", identifier) : "";
}

std::string AndroidSocialAdapter::GetMarketDetailPageURL() const { return PageOf(SDKConfig::bundleId()); }

void AndroidSocialAdapter::OpenMarketDownloadPage(std::string_view identifier)
{
    engine::Web::Open(PageOf(identifier));
}

// There is no system dialog for sharing here, so the text is copied for the player to paste.
void AndroidSocialAdapter::ShareTextWithURL(std::string_view, std::string_view message, std::string_view address)
{
    AndroidClipBoard::SetText(Format("{0}\n{1}", message, address));
}

void AndroidSocialAdapter::ShareImage(std::string_view, std::string_view file)
{
    AndroidClipBoard::SetText(std::string(file));
}
} // namespace game
