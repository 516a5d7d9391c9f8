#include "engine/scene/Profile.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <map>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/platform/Window.h"

namespace engine {
namespace {
using Millis = std::chrono::duration<double, std::milli>;

// Without a window, only processor time counts, so that other programs don't make frames longer.
Millis Now()
{
    timespec time{};
    clock_gettime(Window::isOpen() ? CLOCK_MONOTONIC : CLOCK_THREAD_CPUTIME_ID, &time);
    return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
}

struct Cost {
    Millis inFrame{0}, inAll{0}, inLongest{0};
    int calls = 0;
};

struct OpenScope {
    Cost* cost;
    Millis begin;
    Millis nested{0}; // time of nested scopes
};

struct State {
    std::map<std::string, Cost, std::less<>> costs;
    std::vector<OpenScope> open;
    int frames = 0;
    Millis all{0}, longest{0};
    double longestAt = 0; // seconds
} s_state;

std::string List(int count, Millis Cost::*which, double factor)
{
    std::vector<std::pair<std::string_view, const Cost*>> costs;
    for (const auto& [name, cost] : s_state.costs)
        costs.emplace_back(name, &cost);
    std::ranges::sort(costs, [which](const auto& a, const auto& b) { return a.second->*which > b.second->*which; });
    std::string text;
    for (int i = 0; i < count && i < int(costs.size()); ++i)
        text += Format("{0:0.000}  {1}\n", (costs[std::size_t(i)].second->*which).count() * factor,
                       costs[std::size_t(i)].first);
    return text;
}
} // namespace

void Profile::Begin()
{
    s_isOn = true;
    s_state = {};
}

void Profile::Enter(std::string_view name, std::string_view hook)
{
    static std::string key; // keeps its memory between calls
    key = name;
    if (!hook.empty())
        key.append(".").append(hook);
    auto found = s_state.costs.find(key);
    if (found == s_state.costs.end())
        found = s_state.costs.try_emplace(key).first;
    s_state.open.push_back({&found->second, Now()});
}

void Profile::Leave()
{
    if (s_state.open.empty()) // the scope began before Begin()
        return;
    const OpenScope scope = s_state.open.back();
    s_state.open.pop_back();
    const Millis passed = Now() - scope.begin;
    scope.cost->inFrame += passed - scope.nested;
    ++scope.cost->calls;
    if (!s_state.open.empty())
        s_state.open.back().nested += passed;
}

void Profile::EndFrame()
{
    if (!s_isOn)
        return;
    Millis frame{0};
    for (const auto& [name, cost] : s_state.costs)
        frame += cost.inFrame;
    const bool isLongest = frame > s_state.longest;
    if (isLongest) {
        s_state.longest = frame;
        s_state.longestAt = Clock::unscaled();
    }
    for (auto& [name, cost] : s_state.costs) {
        cost.inAll += cost.inFrame;
        if (isLongest)
            cost.inLongest = cost.inFrame;
        cost.inFrame = Millis(0);
    }
    s_state.all += frame;
    ++s_state.frames;
}

std::map<std::string, double> Profile::Costs()
{
    std::map<std::string, double> costs;
    for (const auto& [name, cost] : s_state.costs)
        costs[name] = cost.inAll.count() / std::max(1, s_state.frames);
    return costs;
}

std::string Profile::MostExpensive(int count)
{
    const double factor = 1.0 / std::max(1, s_state.frames);
    return Format("{0} frames of {1:0.000} ms:\n", s_state.frames, s_state.all.count() * factor) +
           List(count, &Cost::inAll, factor) +
           Format("the longest, {0:0.000} ms at {1:0.00} s:\n", s_state.longest.count(), s_state.longestAt) +
           List(count, &Cost::inLongest, 1);
}
} // namespace engine
