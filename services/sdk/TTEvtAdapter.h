#pragma once
#include <map>
#include <string>

#include "services/sdk/DataAnalysisAdapter.h"

namespace game {
// A service that only provides the values of its A/B tests. It gets no reports.
class TTEvtAdapter : public DataAnalysisAdapter {
public:
    int GetPlatformEnum() const override { return DAPE::NONE; }
    void CustomEventDic(std::string_view, const EventMap&) override {}
};

struct TTEventSender {
    static void abConfsCallback(std::string_view result); // "size"="big"="colour"="red"; only the first call counts
    static std::string GetABTestConf(std::string_view key, std::string_view fallback);
private:
    static inline std::map<std::string, std::string, std::less<>> m_ABConfDic;
    static inline bool m_HasFetched = false;
};
} // namespace game
