#pragma once
#include <map>

#include "engine/platform/Web.h"
#include "framework/Engine.h"
#include "framework/core/Singleton.h"
#include "services/sdk/AppConfigTable.h"
#include "services/sdk/SDKConfig.h"

namespace game {
// The signature of a published table, and the number that was signed with it.
struct TableSignature {
    std::int64_t number = 0;
    std::string value;

    static TableSignature Parse(std::string_view text); // the number, a tab and the signature
    std::string text() const { return std::to_string(number) + "\t" + value; }
    bool isValidFor(const std::string& table, std::string_view text, const std::string& publicKey) const;
};

// Downloads newer tables in the background, at most every three hours. The settings of the services apply immediately,
// all other tables from the next start. Files that are incomplete or not signed are ignored.
class RemoteConfigMgr : public TSingleton<RemoteConfigMgr> {
public:
    // Call before the tables are loaded. `finished` runs when all downloads are done or have failed, or at once if none
    // is due.
    void StartChecker(Run<> finished = {}, const TableServerConfig& server = SDKConfig::S().tableServerConfig);
    void AddExtendConfig(std::string table) { m_ExtendConfigs.push_back(std::move(table)); } // one more table to fetch

    static bool CheckAppHasNewVersion(); // according to the table of applications
    static void OpenAppDownloadUrl(const TDAppConfigTable::ConfigHandler& application);
private:
    std::string AddressOf(std::string_view table) const;
    void OnSignatures(const engine::WebResponse& answer);
    void UpdateConfigFile(const std::string& table, const TableSignature& signature);
    void OnFile(const std::string& table, bool isGood);
    void Finish(bool isGood);
    void ReadServiceTables() const;

    TableServerConfig m_Server;
    std::vector<std::string> m_ExtendConfigs;
    Run<> m_Listener;
    int m_OpenCount = 0; // tables still to download
    bool m_IsDownloadRemoteSuccess = true;
};
} // namespace game
