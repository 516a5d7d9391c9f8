#pragma once
#include "framework/Engine.h"
#include "services/sdk/SDKConfig.h"

namespace game {
// Talks to an outside service, as the configuration says.
class AbstractSDKAdapter : public Object {
public:
    bool InitWithConfig(const SDKAdapterConfig& config) // false: it can't work like this
    {
        m_AdapterConfig = config;
        return DoAdapterInit(config);
    }
    int GetPriorityScore() const { return m_AdapterConfig.priority; } // 0 until it has its configuration
    const std::string& className() const { return m_AdapterConfig.adapterClassName; }
protected:
    bool isDebugMode() const { return m_AdapterConfig.isDebugMode; }
    virtual bool DoAdapterInit(const SDKAdapterConfig&) { return true; }
private:
    SDKAdapterConfig m_AdapterConfig{.priority = 0};
};
} // namespace game
