#include "services/ads/NetworkNames.h"

#include <algorithm>

#include "engine/base/Numbers.h"

namespace game {
std::string NetworkNames::SwitchSdkName(std::string_view platform)
{
    const std::string lower = engine::LowerCase(platform);
    return lower == "facebook" ? "fb" : lower == "drovian" ? "kelvo" : lower;
}

std::string_view NetworkNames::transSdkName(std::string_view code)
{
    constexpr std::pair<std::string_view, std::string_view> REPORTED_CODES[] = {
        {"1", "9"}, {"2", "2"}, {"7", "0"}, {"13", "1"}, {"57", "65"}};
    const auto found = std::ranges::find(REPORTED_CODES, code, &std::pair<std::string_view, std::string_view>::first);
    return found == std::end(REPORTED_CODES) ? "99" : found->second;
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
