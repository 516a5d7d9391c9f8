#pragma once
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "framework/data/Table.h"
#include "services/sdk/PublisherSdk.h"

namespace game {
// An ad unit: what one network can load and show.
struct TDAdConfig {
    static constexpr std::string_view FILE = "ad_config";
    std::string id;
    AdKind adType{};
    std::string adInterface;   // units of one interface are interchangeable
    std::string adPlatform;    // the network, in lower case
    int ecpm = 0;              // the highest comes first; below -99999 the unit is disabled
    std::string unitIDAndroid; // the network's id for it; a unit without one is disabled, too
    std::string unitIDIos;     // the same for iOS
    // The target group, for networks that need it.
    std::string keyword, birthday; // "1990_12_24"
    int gender = 0;
    bool forFamilies = false, forChild = false;
    ROW(TDAdConfig, id, adType, adInterface, adPlatform, ecpm, unitIDAndroid, unitIDIos, keyword, birthday, gender,
        forFamilies, forChild)

    engine::DateTime birthDayTime; // empty without a birthday
    void Reset();
};
using AdsUnitConfig = TDAdConfig;
struct TDAdConfigTable : Table<TDAdConfig> {
    // Replaces all units. AdsMgr::ReInitAllAdData puts them to use.
    static void RefreshDataList(const std::vector<AdsUnitConfig>& units);
    static std::vector<const TDAdConfig*> GetAdDataByPlatform(std::string_view platform);
    static std::vector<const TDAdConfig*> GetAdDataByPlatformAndType(std::string_view platform, AdKind type);
};

// A spot in the game where an ad may be shown.
struct TDAdPlacement {
    static constexpr std::string_view FILE = "ad_placement";
    std::string id, adInterface0;
    std::string adInterface1; // an alternative on request; the game uses the first one
    bool isEnable = false;
    bool rewardWhenDisable = false; // a disabled one counts as watched
    int timeInterval = 0;           // minimum seconds of game time between two ads
    int timeIntervalGroup = 0;      // placements of one group share that time; below 0 it isn't shared
    int maxWaitTime = 0;            // maximum seconds that a player waits for an ad to load
    ROW(TDAdPlacement, id, adInterface0, adInterface1, isEnable, rewardWhenDisable, timeInterval, timeIntervalGroup,
        maxWaitTime)
};
using TDAdPlacementTable = Table<TDAdPlacement>;

// The layout of an ad inside a panel, by ad interface.
struct TDAdNativeView {
    static constexpr std::string_view FILE = "ad_native_view";
    std::string id, layoutName;
    std::string widthType, heightType; // "Pixel", or "Ratio" of the screen
    float width = 0, height = 0;
    std::vector<std::string> interactiveArea; // parts that can be tapped, for networks that need them
    ROW(TDAdNativeView, id, layoutName, widthType, heightType, width, height, interactiveArea)

    Vec2 pixels(Vec2 screen) const;
};
using TDAdNativeViewTable = Table<TDAdNativeView>;

// The networks' names for the moments when the game shows ads. Without a row, they get the game's own tag.
struct TDAdSceneConfig {
    static constexpr std::string_view FILE = "ad_scene_config";
    std::string id, sceneId;
    ROW(TDAdSceneConfig, id, sceneId)
};
using TDAdSceneConfigTable = Table<TDAdSceneConfig>;
} // namespace game
