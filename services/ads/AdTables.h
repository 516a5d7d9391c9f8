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
    std::string adInterface;   // units of one interface stand in for each other
    std::string adPlatform;    // the network, in small letters
    int ecpm = 0;              // the one that brings in most comes first; below -99999 it is switched off
    std::string unitIDAndroid; // as the network calls it; without one it is off, too
    std::string unitIDIos;     // the same on another system
    // Whom it is for: a network that asks may be told.
    std::string keyword, birthday; // "1990_12_24"
    int gender = 0;
    bool forFamilies = false, forChild = false;
    ROW(TDAdConfig, id, adType, adInterface, adPlatform, ecpm, unitIDAndroid, unitIDIos, keyword, birthday, gender,
        forFamilies, forChild)

    engine::DateTime birthDayTime; // none without a birthday
    void Reset();
};
using AdsUnitConfig = TDAdConfig;
struct TDAdConfigTable : Table<TDAdConfig> {
    // These instead of all others; AdsMgr::ReInitAllAdData begins to use them.
    static void RefreshDataList(const std::vector<AdsUnitConfig>& units);
    static std::vector<const TDAdConfig*> GetAdDataByPlatform(std::string_view platform);
    static std::vector<const TDAdConfig*> GetAdDataByPlatformAndType(std::string_view platform, AdKind type);
};

// A spot in the game where an advert may be shown.
struct TDAdPlacement {
    static constexpr std::string_view FILE = "ad_placement";
    std::string id, adInterface0;
    std::string adInterface1; // for whoever asks for another; the game shows the first one's
    bool isEnable = false;
    bool rewardWhenDisable = false; // a disabled one counts as watched
    int timeInterval = 0;           // least seconds of game time from one showing to the next
    int timeIntervalGroup = 0;      // placements of one group share that time; below 0 it has its own
    int maxWaitTime = 0;            // seconds that a player may have to wait for an advert to load
    ROW(TDAdPlacement, id, adInterface0, adInterface1, isEnable, rewardWhenDisable, timeInterval, timeIntervalGroup,
        maxWaitTime)
};
using TDAdPlacementTable = Table<TDAdPlacement>;

// How an advert looks that lies within a panel, by its interface.
struct TDAdNativeView {
    static constexpr std::string_view FILE = "ad_native_view";
    std::string id, layoutName;
    std::string widthType, heightType; // "Pixel", or "Ratio" of the screen
    float width = 0, height = 0;
    std::vector<std::string> interactiveArea; // its parts that may be tapped, for a network that asks
    ROW(TDAdNativeView, id, layoutName, widthType, heightType, width, height, interactiveArea)

    Vec2 pixels(Vec2 screen) const;
};
using TDAdNativeViewTable = Table<TDAdNativeView>;

// How the networks call the moment that asks for an advert. Without a row they hear the game's own tag.
struct TDAdSceneConfig {
    static constexpr std::string_view FILE = "ad_scene_config";
    std::string id, sceneId;
    ROW(TDAdSceneConfig, id, sceneId)
};
using TDAdSceneConfigTable = Table<TDAdSceneConfig>;
} // namespace game
