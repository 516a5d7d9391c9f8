#pragma once
#include <string_view>

#include "services/sdk/DataAnalysisAdapter.h"

namespace game {
// Receives the stand-ins' reports. They never leave the machine: outside release mode, they are written to
// analytics.log next to the saves, one JSON line per report. Each session starts a new file.
struct ReportLog {
    static void Write(std::string_view kind, std::string_view name, const EventMap& values = {});
};
} // namespace game
