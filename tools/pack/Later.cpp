#include "tools/pack/Later.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <set>
#include <string>

#include "engine/assets/Assets.h"

using engine::PackEntry;

namespace {
using Entries = std::vector<PackEntry>;

std::string ShortName(std::string_view path)
{
    path.remove_prefix(path.rfind('/') + 1);
    return engine::detail::AssetKey(path.substr(0, path.find('.')));
}

bool isText(const PackEntry& entry) { return entry.path.ends_with(".json") || entry.path.ends_with(".txt"); }

// Words as names are written: whatever stands between them.
std::set<std::string> WordsOf(const PackEntry& entry)
{
    std::set<std::string> words;
    if (!isText(entry))
        return words;
    std::string word;
    for (const char c : entry.bytes + ' ')
        if (std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '-')
            word += c;
        else if (!word.empty())
            words.insert(engine::detail::AssetKey(std::exchange(word, {})));
    return words;
}

// Everything that the given ones name, and what that names, and so on.
std::set<const PackEntry*> WithAllTheyName(std::vector<const PackEntry*> open, const Entries& entries)
{
    std::multimap<std::string, const PackEntry*> byName;
    for (const PackEntry& entry : entries)
        byName.emplace(ShortName(entry.path), &entry);
    std::set<const PackEntry*> found(open.begin(), open.end());
    while (!open.empty()) {
        const PackEntry* const next = open.back();
        open.pop_back();
        for (const std::string& word : WordsOf(*next))
            for (auto [named, end] = byName.equal_range(word); named != end; ++named)
                if (found.insert(named->second).second)
                    open.push_back(named->second);
    }
    return found;
}

// "DemoWorld_2" and all that follow; the first island's has a name instead of a number.
bool isLaterIsland(const PackEntry& entry)
{
    const std::string name = ShortName(entry.path), start = "demoworld_";
    return name.starts_with(start) && std::isdigit(static_cast<unsigned char>(name[start.size()]));
}
} // namespace

Entries TakeLater(Entries& entries)
{
    std::vector<const PackEntry*> islands;
    for (const PackEntry& entry : entries)
        if (isLaterIsland(entry))
            islands.push_back(&entry);
    const std::set<const PackEntry*> shown = WithAllTheyName(islands, entries);
    std::vector<const PackEntry*> others;
    for (const PackEntry& entry : entries)
        if (!shown.contains(&entry))
            others.push_back(&entry);
    const std::set<const PackEntry*> needed = WithAllTheyName(others, entries);

    Entries first, later;
    for (PackEntry& entry : entries)
        (needed.contains(&entry) ? first : later).push_back(std::move(entry));
    entries = std::move(first);
    return later;
}
