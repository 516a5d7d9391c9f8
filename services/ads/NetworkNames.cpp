#include "services/ads/NetworkNames.h"

#include <algorithm>

namespace game {
std::string NetworkNames::Lower(std::string_view name)
{
    std::string lower(name);
    std::ranges::transform(lower, lower.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    return lower;
}

std::string NetworkNames::SwitchSdkName(std::string_view platform)
{
    const std::string lower = Lower(platform);
    return lower == "facebook" ? "fb" : lower == "drovian" ? "kelvo" : lower;
}

int NetworkNames::GetPlatformIndexByKelvosdkIndex(int index)
{
    const bool isListed = index >= 0 && index < int(KelvosdkPlatformList.size());
    const std::string_view name = isListed ? KelvosdkPlatformList[std::size_t(index)] : "unknown";
    const auto known = std::ranges::find(PLATFORMLIST, name);
    return int((known == PLATFORMLIST.end() ? std::ranges::find(PLATFORMLIST, "unknown") : known) -
               PLATFORMLIST.begin());
}
} // namespace game
