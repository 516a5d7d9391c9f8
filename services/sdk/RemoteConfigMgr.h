#pragma once
#include <map>

#include "engine/platform/Web.h"
#include "framework/Engine.h"
#include "framework/core/Singleton.h"
#include "services/sdk/AppConfigTable.h"
#include "services/sdk/SDKConfig.h"

namespace game {
// Under which number a table was published, and the signature that proves it.
struct TableSeal {
    std::int64_t number = 0;
    std::string signature;

    static TableSeal Parse(std::string_view text); // the number, a tab and the signature
    std::string text() const { return std::to_string(number) + "\t" + signature; }
    bool isOn(const std::string& table, std::string_view text, const std::string& publicKey) const;
};

// Fetches newer tables while the game runs, at most every three hours. Nobody waits for them: how the services are tuned
// counts at once, all else from the next start on. What isn't signed, or not whole, changes nothing.
class RemoteConfigMgr : public TSingleton<RemoteConfigMgr> {
public:
    // Before the tables are read. finished hears when all have come or failed: at once when nothing is due.
    void StartChecker(Run<> finished = {}, const TableServerConfig& server = SDKConfig::S().tableServerConfig);
    void AddExtendConfig(std::string table) { m_ExtendConfigs.push_back(std::move(table)); } // one more of them

    static bool CheckAppHasNewVersion(); // as the table of applications says
    static void OpenAppDownloadUrl(const TDAppConfigTable::ConfigHandler& application);
private:
    std::string AddressOf(std::string_view table) const;
    void OnSignatures(const engine::WebAnswer& answer);
    void UpdateConfigFile(const std::string& table, const TableSeal& seal);
    void OnFile(const std::string& table, bool isGood);
    void Finish(bool isGood);
    void ReadServiceTables() const;

    TableServerConfig m_Server;
    std::vector<std::string> m_ExtendConfigs;
    Run<> m_Listener;
    int m_OpenCount = 0; // tables that are still to come
    bool m_IsDownloadRemoteSuccess = true;
};
} // namespace game
