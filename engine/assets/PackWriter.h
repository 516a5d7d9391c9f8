#pragma once
#include <string>
#include <vector>

namespace engine {
struct PackEntry {
    std::string path, bytes; // "models/Truck.glb"
};

enum class PackCompression {
    Quick, // fast to read
    Small, // small to download
    None,  // since the web server compresses the whole file
};

// Writes all content into one file. The same entries give the same file. Logs an error and returns false on failure.
bool WritePack(const std::string& path, const std::vector<PackEntry>& entries,
               PackCompression packed = PackCompression::Quick);
} // namespace engine
