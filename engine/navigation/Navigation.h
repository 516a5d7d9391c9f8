#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {
void StartNavigation(); // registers its components and its part in the frame

struct Path {
    bool isPartial = false;   // it ends as near to the target as one can get
    std::vector<Vec3> points; // from the start on; none: no way at all
    float metres() const;
};

// For whom the map is drawn, and from which still colliders. Triggers and moved bodies never count.
struct ScanOptions {
    std::vector<std::string> ground{"Ground"};        // layers that one walks on …
    std::vector<std::string> obstacles{"Building"};   // … and around
    float radius = 0.4f, height = 1.8f, climb = 0.3f; // metres of a walker
    float slope = 45;                                 // degrees that still carry it
};

// Where one can walk. Nothing draws the map anew by itself.
struct Navigation {
    static void Scan(const ScanOptions& options = {});      // now
    static void BeginScan(const ScanOptions& options = {}); // on threads, as things stand now; the old map answers
    static bool isScanning();                               // turns false at a frame's start only
    static void Clear();

    // Both ends move to the nearest place on the map. The target itself is the last point when one can get there, and
    // the heights lead evenly from one end to the other.
    static Path FindPath(Vec3 from, Vec3 to);
    static std::optional<Vec3> Nearest(Vec3 point, float reach);
};
} // namespace engine
