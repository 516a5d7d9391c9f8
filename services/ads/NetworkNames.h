#pragma once
#include <array>
#include <string>
#include <string_view>

namespace game {
// How the services call the ad networks. Names count without regard to capitals.
struct NetworkNames {
    static std::string Lower(std::string_view name);
    // As the service calls it that knows who has brought a player.
    static std::string SwitchSdkName(std::string_view platform);
    // The place in PLATFORMLIST of what stands there in a partner's list; "unknown" for what has none.
    static int GetPlatformIndexByKelvosdkIndex(int index);
    // A network's code in another partner's second list, by that in his first: "99" for unknown ones. Of his 57 codes he has
    // told five.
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
