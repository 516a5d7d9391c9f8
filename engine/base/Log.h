#pragma once
#include <string>
#include <string_view>

namespace engine {
enum class LogKind { Info, Warning, Error, Exception };

struct LogEntry {
    LogKind kind = LogKind::Info;
    std::string text;
    std::string stack; // for exceptions, if known
};

// Can be called from any thread. Entries from threads other than the main one appear at the start of the next frame.
// Identical consecutive entries become one line with a count.
void WriteLog(LogKind kind, std::string_view text, std::string_view stack = {});

// Calls the listener on the main thread for every entry. Entries written by listeners only go to the console. Returns a
// number for RemoveLogListener.
int AddLogListener(void (*listener)(void* context, const LogEntry& entry), void* context);
void RemoveLogListener(int number);
void DeliverLog(); // handles entries of other threads at each frame's start
void FlushLog();   // writes a pending repeat count; call it before the program ends

// Minimum severity to print to the console. Listeners get all entries.
void SetConsoleLogLevel(LogKind least);

// Entries of several threads are sorted by this number, so that their order doesn't depend on chance. The main
// thread has 0.
void SetThreadOrder(int order);
int threadOrder();

// Call it inside a catch block: logs the exception, prefixed with the given name.
void LogCaught(std::string_view name) noexcept;
void SetCaughtLogged(bool isLogged); // false: LogCaught and Guard log nothing

// Runs `work`. Logs any exception and returns false then.
template <class F> bool Guard(std::string_view name, F&& work) noexcept
{
    try {
        work();
        return true;
    } catch (...) {
        LogCaught(name);
        return false;
    }
}
} // namespace engine
