#pragma once
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <string>

#include "engine/base/Json.h"

namespace balance {
// Reads a file of the project as a record of the given type.
template <class T> T ReadFile(const std::string& path)
{
    std::stringstream text;
    text << std::ifstream(path).rdbuf();
    T record;
    if (!engine::ReadJson(text.str(), record))
        throw std::runtime_error(path + " can't be read");
    return record;
}
} // namespace balance
