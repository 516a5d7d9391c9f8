#pragma once
#include <memory>
#include <string>

#include "framework/core/Singleton.h"
#include "services/sdk/DataAnalysisAdapter.h"

namespace game {
// The library of a service that counts events and runs A/B tests, which decide some values for each player.
class IRangersClient {
public:
    virtual ~IRangersClient() = default;
    virtual void InitConf(std::string_view appId, std::string_view channel) = 0;
    virtual void SetUserId(std::string_view id) = 0;
    virtual void SendEvent(std::string_view event, const EventMap& parameters) = 0;
    virtual int GetABIntValue(std::string_view key, int fallback) const = 0;
    virtual std::string GetABStringValue(std::string_view key, std::string_view fallback) const = 0;
    virtual bool GetABBoolValue(std::string_view key, bool fallback) const = 0;
    virtual std::string GetABVersion() const = 0; // the player's test variants in one text; "" for none
};

class RangersClientMgr : public TSingleton<RangersClientMgr> {
public:
    IRangersClient& GetInstance() { return *m_RangersInstance; }
    void OnSingletonInit() override; // creates the client of this build
private:
    std::unique_ptr<IRangersClient> m_RangersInstance;
};

class RangersAdapter : public DataAnalysisAdapter {
public:
    int GetPlatformEnum() const override { return DAPE::Ranger; }
    void CustomEvent(std::string_view event, const Value& label) override;
    void CustomEventDic(std::string_view event, const EventMap& parameters) override;
protected:
    bool DoAdapterInit(const SDKAdapterConfig& config) override;
};
} // namespace game
