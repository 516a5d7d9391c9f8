#pragma once
#include <string_view>

#include "services/sdk/DataAnalysisAdapter.h"

namespace game {
// Where the stand-ins' reports end. Nothing leaves the machine: debug builds write analytics.log beside the saves, one
// JSON line a report, anew in each session.
struct ReportLog {
    static void Write(std::string_view kind, std::string_view name, const EventMap& values = {});
};
} // namespace game
