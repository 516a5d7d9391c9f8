#include "framework/core/DebugLogger.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Stack.h"
#include "engine/platform/Files.h"
#include "framework/core/AppConfig.h"
#include "framework/core/Log.h"

namespace game {
void DebugLogger::OnSingletonInit()
{
    Log::i("Init[DebugLogger]");
    const DebugSetting& setting = AppConfig::S().m_DebugSetting;
    openSwitch = visible = setting.m_DumpToScreen;
    if (setting.m_DumpToFile)
        BeginFile(setting.m_DumpPath.empty() ? engine::Files::dataFolder() : setting.m_DumpPath);
    m_Listener = engine::AddLogListener(
        [](void* self, const engine::LogEntry& entry) { static_cast<DebugLogger*>(self)->HandleLog(entry); }, this);
}

void DebugLogger::BeginFile(const std::string& folder)
{
    m_Outpath = folder + "/outLog.txt";
    Log::i("日志记录文件：{0}", m_Outpath);
    engine::Files::Write(m_Outpath, "");
    using std::filesystem::perms;
    std::error_code error; // the log may contain personal data, so only its owner can read it
    std::filesystem::permissions(m_Outpath, perms::owner_read | perms::owner_write, error);
}

void DebugLogger::DumpStack()
{
    Log::w("********** BEGIN STACK **********");
    Log::w(engine::currentStack());
    Log::w("**********  END STACK **********");
}

void DebugLogger::HandleLog(const engine::LogEntry& entry)
{
    if (!m_Outpath.empty())
        m_WriteTxt += entry.text + "\n";
    if (entry.kind != engine::LogKind::Error && entry.kind != engine::LogKind::Exception)
        return;
    if (std::string line = entry.text + ":" + entry.stack; std::ranges::find(m_Lines, line) == m_Lines.end())
        SaveLog(std::move(line));
}

void DebugLogger::SaveLog(std::string line)
{
    if (m_Lines.size() == MAX_LINES)
        m_Lines.erase(m_Lines.begin());
    m_Lines.push_back(std::move(line));
}

// A full disk must not fill the memory as well: after a failed write, which is logged, nothing more is buffered.
void DebugLogger::OnFrame(float)
{
    if (m_WriteTxt.empty() || engine::Files::Append(m_Outpath, std::exchange(m_WriteTxt, {})))
        return;
    m_Outpath.clear();
    m_WriteTxt.clear();
}
} // namespace game
