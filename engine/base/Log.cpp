#include "engine/base/Log.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <exception>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/Stack.h"

namespace engine {
namespace {
struct Listener {
    int number;
    void (*call)(void*, const LogEntry&);
    void* context;
};

struct LogState {
    std::recursive_mutex mutex;
    std::thread::id mainThread = std::this_thread::get_id();
    LogEntry last;
    int repeats = 0;
    std::vector<Listener> listeners;
    std::vector<std::pair<int, LogEntry>> fromThreads; // with the threads' numbers, see SetThreadOrder()
    int nextNumber = 1;
    bool isDelivering = false;
    LogKind consoleLevel = LogKind::Info;
};

thread_local int s_threadOrder = 0;

LogState& State()
{
    static LogState& state = *new LogState; // never freed: other statics log in their destructors
    return state;
}

[[maybe_unused]] const LogState& s_createdEarly =
    State(); // created before any thread starts, to record the main thread's id

constexpr const char* NAMES[] = {"", "warning: ", "error: ", "error: "};

void Print(const LogEntry& entry, const char* addition = "")
{
    if (entry.kind < State().consoleLevel)
        return;
    std::fprintf(stderr, "%s%s%s\n", NAMES[int(entry.kind)], entry.text.c_str(), addition);
    if (!entry.stack.empty() && !*addition)
        std::fprintf(stderr, "%s\n", entry.stack.c_str());
}

void CloseRepeats(LogState& state)
{
    if (const int repeats = std::exchange(state.repeats, 0))
        Print(state.last, (" (" + std::to_string(repeats) + " more times)").c_str());
}

void Deliver(LogState& state, const LogEntry& entry)
{
    if (std::exchange(state.isDelivering, true))
        return;
    const std::vector<Listener> listeners = state.listeners;
    for (const Listener& listener : listeners) {
        try {
            listener.call(listener.context, entry);
        } catch (...) {
            std::fprintf(stderr, "error: a log listener failed\n");
        }
    }
    state.isDelivering = false;
}

void PrintAndDeliver(LogState& state, const LogEntry& entry)
{
    if (entry.kind == state.last.kind && entry.text == state.last.text) {
        ++state.repeats;
    } else {
        CloseRepeats(state);
        Print(entry);
        state.last = entry;
    }
    Deliver(state, entry);
}
} // namespace

void WriteLog(LogKind kind, std::string_view text, std::string_view stack)
{
    LogState& state = State();
    const std::lock_guard lock(state.mutex);
    LogEntry entry{kind, std::string(text), std::string(stack)};
    if (std::this_thread::get_id() == state.mainThread)
        PrintAndDeliver(state, entry);
    else
        state.fromThreads.emplace_back(s_threadOrder, std::move(entry));
}

void SetConsoleLogLevel(LogKind least)
{
    LogState& state = State();
    const std::lock_guard lock(state.mutex);
    state.consoleLevel = least;
}

void SetThreadOrder(int order) { s_threadOrder = order; }
int threadOrder() { return s_threadOrder; }

int AddLogListener(void (*listener)(void*, const LogEntry&), void* context)
{
    LogState& state = State();
    const std::lock_guard lock(state.mutex);
    state.listeners.push_back({state.nextNumber, listener, context});
    return state.nextNumber++;
}

void RemoveLogListener(int number)
{
    LogState& state = State();
    const std::lock_guard lock(state.mutex);
    std::erase_if(state.listeners, [number](const Listener& listener) { return listener.number == number; });
}

void DeliverLog()
{
    LogState& state = State();
    const std::lock_guard lock(state.mutex);
    if (state.fromThreads.empty())
        return;
    auto entries = std::exchange(state.fromThreads, {});
    std::ranges::stable_sort(entries, {}, &std::pair<int, LogEntry>::first);
    for (const auto& [place, entry] : entries)
        PrintAndDeliver(state, entry);
}

void FlushLog()
{
    LogState& state = State();
    const std::lock_guard lock(state.mutex);
    DeliverLog();
    CloseRepeats(state);
    state.last = {};
    std::fflush(stderr);
}

static std::atomic<bool> s_isCaughtLogged = true;

void SetCaughtLogged(bool isLogged) { s_isCaughtLogged = isLogged; }

void LogCaught(std::string_view name) noexcept
{
    if (!s_isCaughtLogged)
        return;
    try {
        const std::string prefix = std::string(name) + ": ";
        try {
            throw;
        } catch (const std::exception& error) {
            WriteLog(LogKind::Exception, prefix + error.what(), StackOfException(dynamic_cast<const void*>(&error)));
        } catch (...) {
            WriteLog(LogKind::Exception, prefix + "unknown failure");
        }
    } catch (...) { // out of memory, so nothing can be logged
    }
}
} // namespace engine
