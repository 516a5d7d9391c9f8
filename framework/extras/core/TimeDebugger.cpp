#include "framework/extras/core/TimeDebugger.h"

#include "framework/core/Log.h"

namespace game {
TimeDebugger& TimeDebugger::S()
{
    static auto& total = *new TimeDebugger("Total");
    return total;
}

void TimeDebugger::End()
{
    if (m_BeginTimeLists.empty())
        return;
    m_BeginTimeLists.back().endTime = Time::now();
    m_EndTimeLists.push_back(std::move(m_BeginTimeLists.back()));
    m_BeginTimeLists.pop_back();
}

void TimeDebugger::Dump(int longerThanMilliseconds) const
{
    if (!SHOW_LOG)
        return;
    std::string text = "Begin Dump Time Debugger :" + m_Name + "\n";
    for (const TimeItem& item : m_EndTimeLists) {
        const auto passed =
            std::chrono::duration_cast<std::chrono::milliseconds>(item.endTime - item.beginTime).count();
        if (passed > longerThanMilliseconds)
            text += "\n#      " + item.name + ": " + std::to_string(passed) + " ms";
    }
    Log::w("{0}\n\nEnd Dump Time Debugger :{1}", text, m_Name);
}
} // namespace game
