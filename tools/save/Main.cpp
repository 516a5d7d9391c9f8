// Shows and changes a save as text.
#include <cstdio>
#include <cstring>
#include <string>

#include <nlohmann/json.hpp>

#include "engine/platform/Files.h"
#include "framework/data/SaveFile.h"
#include "game/debug/SavedDocuments.h"

using engine::Files, game::SaveFile;
using json = nlohmann::ordered_json;

namespace {
constexpr const char* USAGE = R"(Usage: tidewood-save show [PLACE] [--data FOLDER]
       tidewood-save set PLACE VALUE [--data FOLDER]

Shows or changes the saves while the game isn't running. Without a PLACE, "show" prints everything.
A PLACE is a document and a path of fields in it, for example WorldData.packData.lstPackItem.0.maxNum

  --data FOLDER     folder of the saves; by default that of ./play
)";

std::runtime_error Unknown(std::string_view name) { return std::runtime_error("there is no " + std::string(name)); }

json Read(std::string_view document)
{
    const std::optional<std::string> text = SaveFile::Read(SaveFile::PathOf(document));
    return text ? json::parse(*text) : throw Unknown("readable save of " + std::string(document));
}

json& Find(json& top, std::string_view place)
{
    json* found = &top;
    while (!place.empty()) {
        const std::string name(place.substr(0, place.find('.')));
        place.remove_prefix(std::min(place.size(), name.size() + 1));
        const bool exists = found->is_array() ? std::size_t(std::atoi(name.c_str())) < found->size()
                                              : found->is_object() && found->contains(name);
        if (!exists)
            throw Unknown("\"" + name + "\"");
        found = found->is_array() ? &found->at(std::size_t(std::atoi(name.c_str()))) : &found->at(name);
    }
    return *found;
}

void Show(std::string_view place)
{
    const std::string_view document = place.substr(0, place.find('.'));
    json top = Read(document);
    const json& found = Find(top, place.substr(std::min(place.size(), document.size() + 1)));
    std::printf("%.*s: %s\n", int(place.size()), place.data(), found.dump(2).c_str());
}

void Set(std::string_view place, const std::string& value)
{
    const std::string_view document = place.substr(0, place.find('.'));
    json top = Read(document);
    json& found = Find(top, place.substr(std::min(place.size(), document.size() + 1)));
    json wanted = json::parse(value, nullptr, false);
    if (wanted.is_discarded() || found.is_string())
        wanted = value;
    if (wanted.is_number() != found.is_number() || (!wanted.is_number() && wanted.type() != found.type()))
        throw std::runtime_error("the value must be of this type: " + std::string(found.type_name()));
    if (!Files::LockDataFolder())
        throw std::runtime_error("the game is running: quit it first");
    found = wanted;
    if (!SaveFile::Write({{std::string(document), top.dump()}}))
        throw std::runtime_error("the save can't be written");
}

int Run(const std::vector<std::string>& words)
{
    if (words.size() == 1 && words[0] == "show")
        for (const std::string_view document : game::SavedDocuments())
            Show(document);
    else if (words.size() == 2 && words[0] == "show")
        Show(words[1]);
    else if (words.size() == 3 && words[0] == "set")
        Set(words[1], words[2]);
    else if (words.size() == 1 && (words[0] == "--help" || words[0] == "-h"))
        std::fputs(USAGE, stdout);
    else
        return std::fputs(USAGE, stderr), 2;
    return 0;
}
} // namespace

int main(int count, char** values)
{
    std::vector<std::string> words(values + 1, values + count);
    std::string folder;
    if (const auto data = std::ranges::find(words, "--data"); data != words.end() && data + 1 != words.end()) {
        folder = data[1];
        words.erase(data, data + 2);
    }
    Files::SetDataFolder(folder);
    try {
        return Run(words);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
