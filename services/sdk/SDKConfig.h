#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "services/standins/StandInBehaviour.h"

namespace game {
// An external service: whether it is enabled, and its adapter class.
struct SDKAdapterConfig {
    bool isEnable = true;
    std::string adapterClassName;
    std::string appId, channel;              // the game's ids at the service, if needed
    std::map<std::string, std::string> keys; // other values that it needs, by name
    bool isDebugMode = false;                // logs what it does
    int priority = 1;                        // for a choice between equivalent services
    RECORD(SDKAdapterConfig, isEnable, adapterClassName, appId, channel, keys, isDebugMode, priority)
};

struct DataAnalysisConfig {
    bool isEnable = true;
    SDKAdapterConfig thinkingDataAnalysisConfig{.adapterClassName = "ThinkingDataAdapter"};
    SDKAdapterConfig appsflyerConfig{false, "AppsflyerDataAdapter"}, ttEvtConfig{false, "TTEvtAdapter"},
        rangersConfig{false, "RangersAdapter"};
    // Classes with these names don't exist yet.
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

// The server for newer tables, used if AppConfig allows it. ADDRESS/BUNDLE/config/ has the same structure as
// content/config/, and signatures.txt has a line for each table: name, number and signature, separated by tabs. The
// number increases with each change, so that an older table is never installed again. The signature covers name,
// newline, number, newline and file.
struct TableServerConfig {
    std::string address;             // https
    std::string publicKey;           // Ed25519, Base64; the publisher has the private key
    std::vector<std::string> tables; // "ItemPriceConf"
    RECORD(TableServerConfig, address, publicKey, tables)
};

// The external services of this build, from content/config/SDKConfig.json. It contains no keys: each publisher uses
// their own.
struct SDKConfig {
    std::string bundleIDAndroid; // the application's id in the store; "": Device::APP_ID
    DataAnalysisConfig dataAnalysisConfig;
    AdsConfig adsConfig;
    TableServerConfig tableServerConfig;
    std::map<std::string, std::string> cloudConfig; // feature switches, for builds without the publisher's library
    StandInBehaviour standInMood = StandInBehaviour::Good; // simulates unreliable services
    RECORD(SDKConfig, bundleIDAndroid, dataAnalysisConfig, adsConfig, tableServerConfig, cloudConfig, standInMood)

    static const SDKConfig& S(); // loaded on first use
    static std::string bundleId();
};
} // namespace game
