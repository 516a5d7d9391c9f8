#include <algorithm>
#include <cstdio>
#include <map>

#include "engine/assets/Pack.h"
#include "engine/assets/PackWriter.h"
#include "engine/base/Log.h"
#include "tools/pack/Models.h"

using engine::Pack, engine::PackEntry;

// Things are asked for by short name, so each may be there only once, whatever folder it lies in.
static bool areNamesUnique(const std::vector<PackEntry>& entries)
{
    std::map<std::string, std::string> known;
    bool areUnique = true;
    for (const PackEntry& entry : entries) {
        std::string name = entry.path.substr(entry.path.rfind('/') + 1);
        std::ranges::transform(name, name.begin(), [](unsigned char c) { return char(std::tolower(c)); });
        if (const auto [other, isNew] = known.emplace(name, entry.path); !isNew) {
            engine::WriteLog(engine::LogKind::Error, "\"" + entry.path + "\" and \"" + other->second + "\" have the same name");
            areUnique = false;
        }
    }
    return areUnique;
}

// tidewood-pack CONTENT_FOLDER PACK
int main(int count, char** values)
{
    if (count != 3) {
        std::fprintf(stderr, "tidewood-pack CONTENT_FOLDER PACK\n");
        return 2;
    }
    if (!Pack::Mount(values[1]))
        return 1;
    std::vector<PackEntry> entries;
    for (const std::string& path : Pack::List(""))
        if (std::optional<std::string> bytes = Pack::Read(path))
            entries.push_back({path, std::move(*bytes)});
    return areNamesUnique(entries) && PackModels(entries) && engine::WritePack(values[2], entries) ? 0 : 1;
}
