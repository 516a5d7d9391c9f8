#pragma once
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// Once created, it writes every log line to outLog.txt in the data folder and keeps the latest errors, with their
// stacks, for a window.
class DebugLogger : public TMonoSingleton<DebugLogger> {
    COMPONENT(DebugLogger, Component)
public:
    static constexpr std::string_view PATH = "[Tools]/DebugLogger";

    bool openSwitch = false;                                          // the button that shows and hides the window
    bool visible = false;                                             // the window
    const std::vector<std::string>& lines() const { return m_Lines; } // distinct errors, oldest first
    void ClearLines() { m_Lines.clear(); }
    void SaveLog(std::string line); // for the window only
    static void DumpStack();        // logs the call stack as warnings

    void OnSingletonInit() override;
    ~DebugLogger() override { engine::RemoveLogListener(m_Listener); }
protected:
    void OnFrame(float seconds) override;
private:
    static constexpr std::size_t MAX_LINES = 21;

    void BeginFile(const std::string& folder);
    void HandleLog(const engine::LogEntry& entry);

    std::string m_Outpath;  // empty after a failed write, or when file logging is off
    std::string m_WriteTxt; // written every frame
    std::vector<std::string> m_Lines;
    int m_Listener = 0;
};
} // namespace game
