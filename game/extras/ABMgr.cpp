#include "game/extras/ABMgr.h"

#include <string_view>

#include "engine/base/Random.h"
#include "engine/platform/Settings.h"
#include "framework/core/Log.h"
#include "framework/data/FileMgr.h"
#include "framework/data/TableMgr.h"
#include "game/ids/Define.h"
#include "services/sdk/DataAnalysisMgr.h"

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
    if (std::size_t(test) >= std::size(TESTS))
        return 0;
    const auto& [key, groups] = TESTS[std::size_t(test)];
    if (Settings::Has(key))
        return Settings::Int(key);
    const int group = engine::Random::Range(0, groups);
    Settings::Set(key, group);
    Log::i(">>>>>>>>>>>>>>>>>>>>>>>{0}", group);
    DataAnalysisMgr& hub = DataAnalysisMgr::S();
    hub.SetUserProp(key, DAPE::ThinkingData, group);
    hub.ResetEventMap().AddEventParam("group", group).AddEventParam("groupName", key);
    hub.CustomEventDic(Define::ABTEST_GROUP_EVT, DAPE::ThinkingData);
    return group;
}

TDTableMetaData ABMgr::GetABMetaData(TDTableMetaData table)
{
    const std::string variant = table.tableName + "_Test";
    if (FileMgr::FileExists(TableMgr::PathOf(variant)) && GetGroup(ABTestEnum::GameConf) > 0)
        table.tableName = variant;
    return table;
}
} // namespace game
