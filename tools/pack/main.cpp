#include <algorithm>
#include <cstdio>
#include <map>

#include <sys/stat.h>

#include "engine/assets/AssetIndex.h"
#include "engine/assets/Assets.h"
#include "engine/assets/PackWriter.h"
#include "engine/base/DateTime.h"
#include "engine/base/Log.h"
#include "tools/pack/Later.h"
#include "tools/pack/Models.h"

using engine::Pack, engine::PackEntry;

// Things are asked for by short name, so each may be there only once, whatever folder it lies in.
static bool areNamesUnique(const std::vector<PackEntry>& entries)
{
    std::map<std::string, std::string> known;
    bool areUnique = true;
    for (const PackEntry& entry : entries) {
        const std::string name = engine::detail::AssetKey(entry.path.substr(entry.path.rfind('/') + 1));
        if (const auto [other, isNew] = known.emplace(name, entry.path); !isNew) {
            engine::WriteLog(engine::LogKind::Error,
                             "\"" + entry.path + "\" and \"" + other->second + "\" have the same name");
            areUnique = false;
        }
    }
    return areUnique;
}

// When the youngest of the files was changed.
static std::int64_t BuildTimeOf(const std::string& folder, const std::vector<std::string>& paths)
{
    std::int64_t newest = 0;
    for (const std::string& path : paths)
        if (struct stat facts; stat((folder + "/" + path).c_str(), &facts) == 0)
            newest = std::max<std::int64_t>(newest, facts.st_mtime);
    return engine::DateTime::Of(1970, 1, 1).ticks() + newest * engine::DateTime::TICKS_PER_SECOND;
}

// With two packs, the second one holds what only later islands need, and both are as small as they can be.
int main(int count, char** values)
{
    if (count != 3 && count != 4) {
        std::fprintf(stderr, "tidewood-pack CONTENT_FOLDER PACK [PACK_OF_LATER_ISLANDS]\n");
        return 2;
    }
    if (!Pack::Mount(values[1]))
        return 1;
    std::vector<PackEntry> entries;
    const std::vector<std::string> paths = Pack::List("");
    for (const std::string& path : paths)
        if (std::optional<std::string> bytes = Pack::Read(path))
            entries.push_back({path, std::move(*bytes)});
    if (!areNamesUnique(entries) || !PackModels(entries))
        return 1;
    std::ranges::move(engine::IndexAll(entries, BuildTimeOf(values[1], paths)), std::back_inserter(entries));
    if (count == 3)
        return engine::WritePack(values[2], entries) ? 0 : 1;
    const std::vector<PackEntry> later = TakeLater(entries);
    const bool isWritten = engine::WritePack(values[2], entries, engine::Packed::Small) &&
                           engine::WritePack(values[3], later, engine::Packed::Small);
    return isWritten ? 0 : 1;
}
