#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "services/sdk/SDKAdapter.h"

namespace game {
using EventMap = std::map<std::string, Value, std::less<>>;

// A bit mask of the analytics services that a call is meant for.
struct DAPE {
    static constexpr int NONE = 0, Appsflyer = 2, Facebook = 4, Firebase = 8, ThinkingData = 16, Unity = 32,
                         GameAnalysis = 64, Ranger = 128, Embed = 256, ALL = 510;
};

// Sends the game's reports to one analytics service. Calls that the service doesn't support are ignored.
class DataAnalysisAdapter : public AbstractSDKAdapter {
public:
    virtual int GetPlatformEnum() const = 0; // one of DAPE
    virtual void OnApplicationFocus() {}     // gained or lost
    virtual void OnApplicationQuit() {}

    virtual void CustomEventDic(std::string_view event, const EventMap& parameters) = 0;
    virtual void CustomEvent(std::string_view event, const Value& label)
    {
        CustomEventDic(event, label ? EventMap{{"description", label}} : EventMap());
    }
    virtual void CustomValueEvent(std::string_view event, float, std::string_view, const EventMap& parameters)
    {
        if (!parameters.empty())
            CustomEventDic(event, parameters);
    }
    virtual void Pay(double, double) {} // dollars, id of the goods
    virtual void SetUserLevel(int) {}
    virtual void LevelBegin(int /*level*/) {}
    virtual void LevelComplate(int /*level*/) {}
    virtual void LevelFailed(int /*level*/, std::string_view /*reason*/) {}

    virtual void SetUserProp(std::string_view, const Value&) {}
    virtual void AddUserProp(std::string_view, const Value&) {} // adds to a number
    virtual void BeginTrackTimeEvent(std::string_view) {}       // the next report of this event includes the duration

    // For events that were timed elsewhere, or that are built value by value.
    virtual void CustomEventDuration(std::string_view, std::int64_t) {}
    virtual void CustomEventMapValue(std::string_view /*key*/, std::string_view /*value*/) {}
    virtual void CustomEventMapSend(std::string_view) {}
};
} // namespace game
