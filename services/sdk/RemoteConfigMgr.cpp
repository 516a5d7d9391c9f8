#include "services/sdk/RemoteConfigMgr.h"

#include <algorithm>

#include "engine/platform/BackedUpFile.h"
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
#include "framework/extras/data/ResDownloader.h"
#include "services/ads/AdsMgr.h"
#include "services/sdk/RemoteConfigTable.h"
#include "services/sdk/SocialMgr.h"

namespace game {
using engine::Device, engine::Settings;

constexpr std::string_view KEY_LAST_UPDATE_TIME = "k_lpt123", KEY_VERSION = "remote_config_version";

// A new version of the game contains newer tables than those downloaded for the old version.
static void DeleteOutdatedTables(const TableServerConfig& server)
{
    if (Settings::Text(KEY_VERSION, Device::APP_VERSION) == Device::APP_VERSION)
        return;
    for (const std::string& table : server.tables)
        engine::Files::Delete(FilePath::persistentDataPath4Res() + TableMgr::PathOf(table));
    Settings::Delete(KEY_VERSION);
    Settings::Delete(KEY_LAST_UPDATE_TIME);
}

// The signature of the newest version that was ever downloaded. It is kept even if the table is deleted.
static std::string SignatureKeyOf(const std::string& table) { return std::string(TableMgr::SIGNATURE_KEY) + table; }
static TableSignature StoredSignature(const std::string& table)
{
    return TableSignature::Parse(Settings::Text(SignatureKeyOf(table)));
}

TableSignature TableSignature::Parse(std::string_view text)
{
    const std::size_t tab = std::min(text.find('\t'), text.size());
    return {Helper::String2Int64(text.substr(0, tab)), std::string(text.substr(std::min(tab + 1, text.size())))};
}

// The name is signed, too, so that no table can replace another one.
bool TableSignature::isValidFor(const std::string& table, std::string_view text, const std::string& publicKey) const
{
    const std::string head = table + "\n" + std::to_string(number) + "\n";
    return TableMgr::isComplete(text) && EncryptUtil::isSigned(head + std::string(text), value, publicKey);
}

// Files can be damaged on disk, too. Tables from before there were signatures can't be checked.
static void QuarantineDamagedTables(const TableServerConfig& server)
{
    if (server.publicKey.empty())
        return;
    for (const std::string& table : server.tables) {
        const std::string path = FileMgr::FindFilePathInExteral(TableMgr::PathOf(table));
        const std::optional<std::string> text = path.empty() ? std::nullopt : engine::Files::Read(path);
        const TableSignature signature = StoredSignature(table);
        if (text && !signature.value.empty() && !signature.isValidFor(table, *text, server.publicKey))
            engine::BackedUpFile::RenameDamaged(path);
    }
}

static bool isDue()
{
    constexpr int PAUSE = 10800; // seconds
    const int passed = TimeHelper::PassSecond(Settings::Text(KEY_LAST_UPDATE_TIME));
    return passed > PAUSE || passed < 0; // the clock may have been set back
}

void RemoteConfigMgr::StartChecker(Run<> finished, const TableServerConfig& server)
{
    if (m_OpenCount > 0)
        return finished();
    m_Server = server;
    m_Server.tables.insert(m_Server.tables.end(), m_ExtendConfigs.begin(), m_ExtendConfigs.end());
    DeleteOutdatedTables(m_Server);
    QuarantineDamagedTables(m_Server);
    if (!AppConfig::S().m_IsResUpdateActive || m_Server.tables.empty() || !isDue())
        return finished();
    m_Listener = std::move(finished);
    m_OpenCount = int(m_Server.tables.size());
    m_IsDownloadRemoteSuccess = true;
    Settings::Set(KEY_VERSION, Device::APP_VERSION);
    engine::Web::Get(AddressOf("signatures"), {this, &RemoteConfigMgr::OnSignatures});
}

std::string RemoteConfigMgr::AddressOf(std::string_view table) const
{
    const std::string& version = AppConfig::S().m_ResUpdateVersion;
    const std::string folder = m_Server.address + "/" + SDKConfig::bundleId() + "/";
    return folder + (version.empty() ? "" : version + "/") + TableMgr::PathOf(table);
}

void RemoteConfigMgr::OnSignatures(const engine::WebResponse& answer)
{
    if (!answer.isGood()) {
        Log::i("Update Config Error:{0}", answer.error);
        return Finish(false);
    }
    std::map<std::string, TableSignature> signatures;
    for (const std::string& line : Helper::Split(answer.body, '\n'))
        if (const std::size_t tab = line.find('\t'); tab != line.npos)
            signatures[line.substr(0, tab)] = TableSignature::Parse(std::string_view(line).substr(tab + 1));
    const std::vector<std::string> tables = m_Server.tables;
    for (const std::string& table : tables)
        UpdateConfigFile(table, signatures[table]);
}

void RemoteConfigMgr::UpdateConfigFile(const std::string& table, const TableSignature& signature)
{
    const auto isValid = [table, signature, key = m_Server.publicKey](std::string_view text) {
        return signature.isValidFor(table, text, key);
    };
    const auto finished = [this, table, signature](bool isGood) {
        if (isGood)
            Settings::Set(SignatureKeyOf(table), signature.text());
        OnFile(table, isGood);
    };
    const bool isOld = signature.number < StoredSignature(table).number;
    if (isOld ||
        !ResDownloader::S().AddDownloadTask({AddressOf(table), TableMgr::PathOf(table), isValid}, {this, finished}))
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
    if (isGood) {
        Settings::Set(KEY_LAST_UPDATE_TIME, std::to_string(Clock::now().ticks()));
        ReadServiceTables();
    }
    Settings::Save();
    std::exchange(m_Listener, {})();
    Log::i("Config Update Finish.");
}

// Does nothing while the game is loading its tables for the first time, or is about to.
void RemoteConfigMgr::ReadServiceTables() const
{
    if (TDAdConfigTable::count() > 0 && !TableMgr::S().isLoading())
        TableMgr::S().ReadAll({TDRemoteConfigTable::metaData(), TDAdConfigTable::metaData()},
                              {&AdsMgr::S(), &AdsMgr::ReInitAllAdData});
}

// "1.2.3" becomes 1.0203. Parts above 9 aren't supported: 1.10 isn't newer than 1.9.
static double VersionNumber(std::string_view version)
{
    const std::size_t point = version.find('.');
    if (point == version.npos)
        return 0;
    std::string rest(version.substr(point));
    std::ranges::replace(rest, '.', '0');
    return Helper::String2Double(std::string(version.substr(0, point)) + "." + rest);
}

bool RemoteConfigMgr::CheckAppHasNewVersion()
{
    const auto known = TDAppConfigTable::GetConfigHandler(SDKConfig::bundleId());
    return known && VersionNumber(known->version()) > VersionNumber(Device::APP_VERSION);
}

void RemoteConfigMgr::OpenAppDownloadUrl(const TDAppConfigTable::ConfigHandler& application)
{
    if (const std::string address = application.download_url(); !address.empty())
        engine::Web::Open(address);
    else
        SocialMgr::S().OpenMarketDownloadPage(application.identifier);
}
} // namespace game
