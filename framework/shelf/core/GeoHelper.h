#pragma once
#include <optional>
#include <string>

#include "engine/base/Fields.h"
#include "framework/Engine.h"

namespace game {
// Where a question to the network comes from, as a service in the web sees it.
struct GeoData {
    std::string status, country, countryCode, query; // "success", "Norway", "NO", the address that was asked for
    RECORD(GeoData, status, country, countryCode, query)
};

struct GeoHelper {
    // Asks a service that answers in JSON, by https. Absent after any failure: to be offline is normal.
    static void Check(const std::string& address, Run<std::optional<GeoData>> told);
    static const std::optional<GeoData>& data(); // the last answer
};
} // namespace game
