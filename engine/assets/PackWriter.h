#pragma once
#include <string>
#include <vector>

namespace engine {
struct PackEntry {
    std::string path, bytes; // "models/Truck.glb"
};

// Fast to read; small to send; uncompressed, for a sender that compresses the whole file.
enum class PackCompression { Quick, Small, Whole };

// Writes all content into one file. The same entries give the same file. Logs an error and returns false on failure.
bool WritePack(const std::string& path, const std::vector<PackEntry>& entries,
               PackCompression packed = PackCompression::Quick);
} // namespace engine
