#pragma once
#include <optional>
#include <string>

#include "engine/base/Fields.h"
#include "framework/Engine.h"

namespace game {
// Location of the device's network address, as seen by a web service.
struct GeoData {
    std::string status, country, countryCode, query; // "success", "Norway", "NO", the device's address
    RECORD(GeoData, status, country, countryCode, query)
};

struct GeoHelper {
    // Queries a service that returns JSON over https. Absent after any failure: being offline is normal.
    static void Check(const std::string& address, Run<std::optional<GeoData>> finished);
    static const std::optional<GeoData>& data(); // the last answer
};
} // namespace game
