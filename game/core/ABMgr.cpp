#include "game/core/ABMgr.h"

#include <string_view>

#include "engine/base/Random.h"
#include "engine/platform/Settings.h"

namespace game {
using engine::Settings;

struct ABTest {
    std::string_view key;
    int groups;
};
constexpr ABTest TESTS[] = {{"abtest_gameconf_01", 2},
                            {"p_abgroup_world", 2},
                            {"p_abgroup_speedup", 2},
                            {"p_abgroup_layout", 3},
                            {"p_abgroup_camLv", 2}};

int ABMgr::GetGroup(ABTestEnum test)
{
    const auto& [key, groups] = TESTS[std::size_t(test)];
    if (!Settings::Has(key))
        Settings::Set(key, engine::Random::Range(0, groups));
    return Settings::Int(key);
}
} // namespace game
