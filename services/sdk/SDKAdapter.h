#pragma once
#include "framework/Engine.h"
#include "services/sdk/SDKConfig.h"

namespace game {
// Base class of adapters to external services.
class AbstractSDKAdapter : public Object {
public:
    bool InitWithConfig(const SDKAdapterConfig& config) // false: the configuration is unusable
    {
        m_AdapterConfig = config;
        return DoAdapterInit(config);
    }
    int GetPriorityScore() const { return m_AdapterConfig.priority; } // 0 until it has a configuration
    const std::string& className() const { return m_AdapterConfig.adapterClassName; }
protected:
    bool isDebugMode() const { return m_AdapterConfig.isDebugMode; }
    virtual bool DoAdapterInit(const SDKAdapterConfig&) { return true; }
private:
    SDKAdapterConfig m_AdapterConfig{.priority = 0};
};
} // namespace game
