#pragma once
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// From its first use on it writes every log line to outLog.txt in the data folder, and keeps the last errors for a
// window.
class DebugLogger : public TMonoSingleton<DebugLogger> {
    COMPONENT(DebugLogger, Component)
public:
    static constexpr std::string_view PATH = "[Tools]/DebugLogger";

    bool openSwitch = false;                                          // the button that shows and hides the window
    bool visible = false;                                             // the window
    const std::vector<std::string>& lines() const { return m_Lines; } // different errors, the oldest first
    void ClearLines() { m_Lines.clear(); }
    void SaveLog(std::string line); // for the window only
    static void DumpStack();        // who calls, as warnings

    void OnSingletonInit() override;
    ~DebugLogger() override { engine::RemoveLogListener(m_Listener); }
protected:
    void OnFrame(float seconds) override;
private:
    static constexpr std::size_t MOST_LINES = 21;

    void BeginFile(const std::string& folder);
    void HandleLog(const engine::LogEntry& entry);

    std::string m_Outpath;  // none after a failure, or when nobody wants one
    std::string m_WriteTxt; // waits for the frame
    std::vector<std::string> m_Lines;
    int m_Listener = 0;
};
} // namespace game
