#pragma once
#include <map>
#include <string>
#include <string_view>

#include "framework/Engine.h"

namespace game {
using EventMap = std::map<std::string, Value, std::less<>>;

// Which analytics services a call is meant for; they add up.
struct DAPE {
    static constexpr int Appsflyer = 2, Facebook = 4, Firebase = 8, ThinkingData = 16, ALL = 510;
};

// Hands the game's reports to one analytics service.
class DataAnalysisAdapter : public Object {
public:
    virtual int GetPlatformEnum() const = 0; // one of DAPE
    virtual void CustomEventDic(std::string_view event, const EventMap& parameters) = 0;
    virtual void SetUserProp(std::string_view name, const Value& value) = 0;
    virtual void AddUserProp(std::string_view name, const Value& value) = 0; // to a number
    virtual void BeginTrackTimeEvent(std::string_view event) = 0;            // its next sending tells how long it took
};
} // namespace game
