#pragma once
#include <array>
#include <string>
#include <string_view>

namespace game {
// The services' names for the ad networks. Upper and lower case don't matter.
struct NetworkNames {
    // The network's name at the attribution service.
    static std::string SwitchSdkName(std::string_view platform);
    // Converts an index of KelvosdkPlatformList to one of PLATFORMLIST; that of "unknown" if there is no equivalent.
    static int GetPlatformIndexByKelvosdkIndex(int index);
    // Converts a network's code from another partner's first list to that partner's second list; "99" for unknown ones.
    // Only five of the 57 codes are known.
    static std::string_view transSdkName(std::string_view code);

    static constexpr std::array<std::string_view, 41> PLATFORMLIST{
        "mopub",  "adx",        "admob",    "facebook",     "applovin",     "max",       "unity",
        "fyber",  "ironsource", "adcolony", "chartboost",   "vungle",       "displayio", "alt",
        "senjoy", "appnext",    "bat",      "inmobi",       "inneractive",  "csj",       "gdt",
        "spread", "dspmob",     "kelvo",    "360",          "4399",         "baidu",     "mobvista",
        "oppo",   "vivo",       "xiaomi",   "creative",     "duadplatform", "amazon",    "flurry",
        "tapjoy", "nend",       "unknown",  "adgeneration", "maio",         "aligames"};
    static constexpr std::array<std::string_view, 40> KelvosdkPlatformList{
        "unknown",  "adcolony",    "admob",       "applovin", "chartboost", "facebook", "ironsource",   "mopub",
        "unity",    "marketplace", "fyber",       "inmobi",   "vungle",     "dfp",      "creative",     "duadplatform",
        "baidu",    "displayio",   "csj",         "gdt",      "amazon",     "flurry",   "tapjoy",       "360",
        "xiaomi",   "4399",        "oppo",        "vivo",     "mobvista",   "nend",     "adgeneration", "maio",
        "aligames", "criteo",      "zhonghuiads", "tms",      "five",       "kuaishou", "imobile",      "pangle"};
};
} // namespace game
