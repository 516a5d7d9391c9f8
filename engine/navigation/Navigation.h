#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace engine {
void StartNavigation(); // registers its components and its stages of the frame

struct Path {
    bool isPartial = false;   // it ends as close to the target as possible
    std::vector<Vec3> points; // including the start; empty if there is no path
    float metres() const;
};

// Size of the walkers, and layers of the static colliders that form a map. Triggers and moving bodies are ignored.
struct ScanOptions {
    std::vector<std::string> ground{"Ground"};        // layers to walk on …
    std::vector<std::string> obstacles{"Building"};   // … and around
    float radius = 0.4f, height = 1.8f, climb = 0.3f; // of a walker, in metres
    float slope = 45;                                 // steepest slope to walk on, in degrees
};

// The map of walkable ground. It isn't updated automatically.
struct Navigation {
    static void Scan(const ScanOptions& options = {});      // immediately
    static void BeginScan(const ScanOptions& options = {}); // on threads; the old map stays in use meanwhile
    static bool isScanning();                               // only changes at the start of a frame
    static void Clear();

    // Both ends are moved to the nearest place on the map. The last point is the target itself, if it can be reached.
    // Heights change evenly from one end to the other.
    static Path FindPath(Vec3 from, Vec3 to);
    static std::optional<Vec3> Nearest(Vec3 point, float reach);
};
} // namespace engine
