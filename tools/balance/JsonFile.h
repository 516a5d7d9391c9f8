#pragma once
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <string>

#include "engine/base/Json.h"

namespace balance {
// A file of the project, read as a record of its type.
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
