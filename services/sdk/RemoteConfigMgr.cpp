#include "services/sdk/RemoteConfigMgr.h"

#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Settings.h"
#include "framework/core/AppConfig.h"
#include "framework/core/CustomExtensions.h"
#include "framework/core/Helper.h"
#include "framework/core/Log.h"
#include "framework/data/EncryptUtil.h"
#include "framework/data/FileMgr.h"
#include "framework/data/TableMgr.h"
#include "framework/shelf/data/ResDownloader.h"

namespace game {
using engine::Device, engine::Settings;

constexpr std::string_view KEY_LAST_UPDATE_TIME = "k_lpt123", KEY_VERSION = "remote_config_version";

// A new version of the game brings tables that are newer than what was fetched for the old one.
static void ForgetOlderVersion(const TableServerConfig& server)
{
    if (Settings::Text(KEY_VERSION, Device::APP_VERSION) == Device::APP_VERSION)
        return;
    for (const std::string& table : server.tables)
        engine::Files::Delete(FilePath::persistentDataPath4Res() + TableMgr::PathOf(table));
    Settings::Delete(KEY_VERSION);
    Settings::Delete(KEY_LAST_UPDATE_TIME);
}

static bool isDue()
{
    constexpr int PAUSE = 10800; // seconds
    const int passed = TimeHelper::PassSecond(Settings::Text(KEY_LAST_UPDATE_TIME));
    return passed > PAUSE || passed < 0; // a clock may have been set back
}

void RemoteConfigMgr::StartChecker(Run<> finished, const TableServerConfig& server)
{
    ForgetOlderVersion(server);
    if (!AppConfig::S().m_IsResUpdateActive || server.tables.empty() || m_OpenCount > 0 || !isDue())
        return finished();
    m_Server = server;
    m_Listener = std::move(finished);
    m_OpenCount = int(server.tables.size());
    m_IsDownloadRemoteSuccess = true;
    Settings::Set(KEY_VERSION, Device::APP_VERSION);
    engine::Web::Get(AddressOf("signatures"), {this, &RemoteConfigMgr::OnSignatures});
}

std::string RemoteConfigMgr::AddressOf(std::string_view table) const
{
    const std::string& version = AppConfig::S().m_ResUpdateVersion;
    const std::string folder = m_Server.address + "/" + SDKConfig::S().bundleIDAndroid + "/";
    return folder + (version.empty() ? "" : version + "/") + TableMgr::PathOf(table);
}

void RemoteConfigMgr::OnSignatures(const engine::WebAnswer& answer)
{
    if (!answer.isGood()) {
        Log::i("Update Config Error:{0}", answer.error);
        return Finish(false);
    }
    std::map<std::string, std::string> signatures;
    for (const std::string& line : Helper::Split(answer.body, '\n'))
        if (const std::size_t tab = line.find('\t'); tab != line.npos)
            signatures[line.substr(0, tab)] = line.substr(tab + 1);
    const std::vector<std::string> tables = m_Server.tables;
    for (const std::string& table : tables)
        UpdateConfigFile(table, signatures[table]);
}

// The name is signed, too: no table can stand in for another.
void RemoteConfigMgr::UpdateConfigFile(const std::string& table, const std::string& signature)
{
    const auto isGenuine = [table, signature, key = m_Server.publicKey](std::string_view text) {
        return isWholeTable(text) && EncryptUtil::isSigned(table + "\n" + std::string(text), signature, key);
    };
    const auto finished = [this, table](bool isGood) { OnFile(table, isGood); };
    if (!ResDownloader::S().AddDownloadTask({AddressOf(table), TableMgr::PathOf(table), isGenuine}, {this, finished}))
        OnFile(table, false);
}

void RemoteConfigMgr::OnFile(const std::string& table, bool isGood)
{
    Log::i("Update Config {0}:{1}", isGood ? "Success" : "Error", table);
    m_IsDownloadRemoteSuccess &= isGood;
    if (--m_OpenCount == 0)
        Finish(m_IsDownloadRemoteSuccess);
}

void RemoteConfigMgr::Finish(bool isGood)
{
    m_OpenCount = 0;
    if (isGood)
        Settings::Set(KEY_LAST_UPDATE_TIME, std::to_string(Clock::now().ticks()));
    Settings::Save();
    std::exchange(m_Listener, {})();
}
} // namespace game
