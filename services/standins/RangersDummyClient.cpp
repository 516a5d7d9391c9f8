#include "services/sdk/RangersAdapter.h"
#include "services/standins/ReportLog.h"

namespace game {
namespace {
// Every player gets the default values.
class RangersDummyClient : public IRangersClient {
public:
    void InitConf(std::string_view appId, std::string_view channel) override
    {
        ReportLog::Write("rangers", "begin", {{"appId", appId}, {"channel", channel}});
    }
    void SetUserId(std::string_view id) override { ReportLog::Write("rangers", "user", {{"is", id}}); }
    void SendEvent(std::string_view event, const EventMap& parameters) override
    {
        ReportLog::Write("rangers", event, parameters);
    }
    int GetABIntValue(std::string_view, int fallback) const override { return fallback; }
    std::string GetABStringValue(std::string_view, std::string_view fallback) const override
    {
        return std::string(fallback);
    }
    bool GetABBoolValue(std::string_view, bool fallback) const override { return fallback; }
    std::string GetABVersion() const override { return ""; }
};
} // namespace

void RangersClientMgr::OnSingletonInit() { m_RangersInstance = std::make_unique<RangersDummyClient>(); }
} // namespace game
