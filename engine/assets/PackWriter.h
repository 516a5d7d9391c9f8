#pragma once
#include <string>
#include <vector>

namespace engine {
struct PackEntry {
    std::string path, bytes; // "models/Truck.glb"
};

enum class Packed { Quick, Small, Whole }; // fast to read; small to send; for a sender that compresses the whole file

// Writes all content into one file. The same entries give the same file. Logs an error and returns false on failure.
bool WritePack(const std::string& path, const std::vector<PackEntry>& entries, Packed packed = Packed::Quick);
} // namespace engine
