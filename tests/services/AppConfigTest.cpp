#include <gtest/gtest.h>

#include "engine/platform/Device.h"
#include "framework/data/I18Mgr.h"
#include "services/sdk/AppConfigTable.h"

namespace game {
TEST(AppConfigTable, TellsOfTheApplicationsBesideThisOne)
{
    TDAppConfigTable::Reload("a\tb\nstring\tstring\nId\tValue\n"
                             "tidewood\tUniversal\n"
                             "ferry\tAndroid\n"
                             "ferry.name\tFerry\n"
                             "ferry.name_de\tFähre\n"
                             "ferry.desc\tBoats\n"
                             "canoe\tandroid\n");
    engine::Device::SetLanguage(engine::Language::German);
    I18Mgr::S().Init();
    ASSERT_EQ(TDAppConfigTable::GetExtensionConfigList().size(), 1u) << "the last one is no declaration";
    const auto ferry = TDAppConfigTable::GetRandomExtensionConfig();
    EXPECT_EQ(ferry->identifier, "ferry");
    EXPECT_EQ(ferry->name(), "Fähre");
    EXPECT_EQ(ferry->desc(), "Boats");
    EXPECT_EQ(ferry->version(), "");
    EXPECT_TRUE(TDAppConfigTable::GetConfigHandler("tidewood"));
    EXPECT_FALSE(TDAppConfigTable::GetConfigHandler("canoe"));
    TDAppConfigTable::Reload("a\tb\nstring\tstring\nId\tValue\n");
    EXPECT_FALSE(TDAppConfigTable::GetRandomExtensionConfig());
}
} // namespace game
