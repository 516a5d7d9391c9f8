#include <gtest/gtest.h>

#include "engine/platform/Device.h"
#include "framework/data/I18Mgr.h"
#include "services/sdk/AppConfigTable.h"
#include "services/sdk/RemoteConfigMgr.h"

namespace game {
TEST(AppConfigTable, ListsOtherApplications)
{
    TDAppConfigTable::Reload("a\tb\nstring\tstring\nId\tValue\n"
                             "tidewood\tUniversal\n"
                             "ferry\tAndroid\n"
                             "ferry.name\tFerry\n"
                             "ferry.name_de\tFähre\n"
                             "ferry.desc\tBoats\n"
                             "canoe\tandroid\n");
    TDAppConfigTable::Reset();
    engine::Device::SetLanguage(engine::Language::German);
    I18Mgr::S().Init();
    ASSERT_EQ(TDAppConfigTable::GetExtensionConfigList().size(), 1u) << "must ignore an unknown platform";
    const auto ferry = TDAppConfigTable::GetRandomExtensionConfig();
    EXPECT_EQ(ferry->identifier, "ferry");
    EXPECT_EQ(ferry->name(), "Fähre");
    EXPECT_EQ(ferry->desc(), "Boats");
    EXPECT_EQ(ferry->version(), "");
    EXPECT_TRUE(TDAppConfigTable::GetConfigHandler("tidewood"));
    EXPECT_FALSE(TDAppConfigTable::GetConfigHandler("canoe"));
    for (const auto& [version, isNewer] : std::initializer_list<std::pair<std::string, bool>>{
             {"1.0.1", true}, {"1.0.0", false}, {"0.9.9", false}, {"2", false}, {"", false}}) {
        TDAppConfigTable::Reload("a\tb\nstring\tstring\nId\tValue\ntidewood\tAndroid\ntidewood.version\t" + version +
                                 "\n");
        EXPECT_EQ(RemoteConfigMgr::CheckAppHasNewVersion(), isNewer) << version;
    }
    TDAppConfigTable::Reload("a\tb\nstring\tstring\nId\tValue\n");
    EXPECT_FALSE(RemoteConfigMgr::CheckAppHasNewVersion());
    EXPECT_TRUE(TDAppConfigTable::GetRandomExtensionConfig()) << "a reload should keep the list";
    TDAppConfigTable::Reset();
    EXPECT_FALSE(TDAppConfigTable::GetRandomExtensionConfig());
}
} // namespace game
