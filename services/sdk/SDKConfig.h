#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "services/standins/Mood.h"

namespace game {
// An outside service: whether it is used, and the class that talks to it.
struct SDKAdapterConfig {
    bool isEnable = true;
    std::string adapterClassName;
    std::string appId, channel;              // how it knows the game, if it asks
    std::map<std::string, std::string> keys; // whatever else it asks for, by name
    bool isDebugMode = false;                // it tells the log what it does
    int priority = 1;                        // for whoever has several that could do the same
    RECORD(SDKAdapterConfig, isEnable, adapterClassName, appId, channel, keys, isDebugMode, priority)
};

struct DataAnalysisConfig {
    bool isEnable = true;
    SDKAdapterConfig thinkingDataAnalysisConfig{.adapterClassName = "ThinkingDataAdapter"};
    SDKAdapterConfig appsflyerConfig{false, "AppsflyerDataAdapter"}, ttEvtConfig{false, "TTEvtAdapter"},
        rangersConfig{false, "RangersAdapter"};
    // For whoever brings a class of that name: there is none yet.
    SDKAdapterConfig facebookConfig{false, "FacebookDataAdapter"}, firebaseConfig{false, "FirebaseDataAdapter"},
        talkingDataConfig{false, "TalkingDataAdapter"}, tenjinConfig{false, "TenjinDataAdapter"},
        embedsdkConfig{false, "EmbedSDKAdapter"};
    RECORD(DataAnalysisConfig, isEnable, thinkingDataAnalysisConfig, appsflyerConfig, ttEvtConfig, rangersConfig,
           facebookConfig, firebaseConfig, talkingDataConfig, tenjinConfig, embedsdkConfig)

    std::vector<const SDKAdapterConfig*> services() const;
};

struct AdsConfig {
    bool isEnable = true;
    SDKAdapterConfig pelvaneAdsConfig{.adapterClassName = "PelvaneAdsAdapter"};
    RECORD(AdsConfig, isEnable, pelvaneAdsConfig)
};

// Where newer tables come from, when AppConfig allows it. ADDRESS/BUNDLE/config/ holds them as content/config/ does, and
// signatures.txt with a line for each: its name, its number and its signature, between tabs. The number rises with each
// change, so that nobody can bring an older table back. Signed are name, line end, number, line end and file.
struct TableServerConfig {
    std::string address;             // https
    std::string publicKey;           // Ed25519, Base64: the publisher keeps the private half
    std::vector<std::string> tables; // "ItemPriceConf"
    RECORD(TableServerConfig, address, publicKey, tables)
};

// The outside services of this build: content/config/SDKConfig.json. It holds no keys: whoever publishes the game brings
// his own.
struct SDKConfig {
    std::string bundleIDAndroid; // how the store names the application; "": as the program is called
    DataAnalysisConfig dataAnalysisConfig;
    AdsConfig adsConfig;
    TableServerConfig tableServerConfig;
    std::map<std::string, std::string> cloudConfig; // what the publisher has switched on, where nobody else says so
    Mood standInMood = Mood::Good;                  // for whoever wants to play a bad day
    RECORD(SDKConfig, bundleIDAndroid, dataAnalysisConfig, adsConfig, tableServerConfig, cloudConfig, standInMood)

    static const SDKConfig& S(); // read at the first use
    static std::string bundleId();
};
} // namespace game
