#include "tests/play/StateDump.h"

#include <algorithm>
#include <iterator>
#include <sstream>
#include <vector>

#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/ui/Text.h"
#include "framework/ui/UIMgr.h"
#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/FarmMgr.h"
#include "game/hometown/HometownMgr.h"
#include "game/ids/panels/World.h"
#include "game/records/BattleInfoMgr.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldInfoMgr.h"

namespace game {
namespace {
using Lines = std::vector<std::string>;

// A record in a list is named after its first value instead of its index.
void Read(const std::string& path, const nlohmann::ordered_json& json, Lines& lines)
{
    if (json.is_object())
        for (const auto& [name, value] : json.items())
            Read(path + "/" + name, value, lines);
    else if (json.is_array())
        for (const auto& entry : json)
            Read(path + "/" + (entry.is_object() ? entry.begin()->dump() : ""), entry, lines);
    else
        lines.push_back(path + ": " + json.dump());
}

template <class T> void ReadRecord(const T& document, Lines& lines)
{
    Read(std::string(engine::ClassName<T>()), nlohmann::ordered_json::parse(engine::WriteJson(document)), lines);
}

bool isVisible(const SceneObject& part)
{
    constexpr float MINIMUM = 0.02f;
    const Vec3 scale = glm::abs(part.localScale());
    return part.isActive() && !part.name().empty() && std::min({scale.x, scale.y, scale.z}) > MINIMUM;
}

void AddTree(const std::string& path, const SceneObject& part, Lines& lines)
{
    if (!isVisible(part))
        return;
    const std::string name = path + part.name();
    const Ref<engine::Text> text = part.Find<engine::Text>();
    lines.push_back(text ? name + ": " + text->text() : name);
    for (int i = 0; i < part.childCount(); ++i)
        AddTree(name + "/", part.child(i), lines);
}

std::string Joined(const Lines& lines)
{
    std::string text;
    for (const std::string& line : lines)
        text += line + "\n";
    return text;
}

Lines Sorted(std::string_view text)
{
    Lines lines;
    std::istringstream stream{std::string(text)};
    for (std::string line; std::getline(stream, line);)
        lines.push_back(line);
    std::ranges::sort(lines);
    return lines;
}

void ReportOnlyIn(std::string_view prefix, const Lines& lines, const Lines& others,
                  std::span<const std::string_view> mayDiffer, std::string& reported)
{
    Lines only;
    std::ranges::set_difference(lines, others, std::back_inserter(only));
    std::string above = "\n"; // matches no line yet
    for (const std::string& line : only) {
        const auto isInLine = [&line](std::string_view part) { return line.find(part) != std::string::npos; };
        if (line.starts_with(above) || std::ranges::any_of(mayDiffer, isInLine))
            continue;
        above = line + "/";
        reported += std::string(prefix) + line + "\n";
    }
}
} // namespace

std::string DumpSaves()
{
    Lines lines;
    ReadRecord(PlayerInfoMgr::data(), lines);
    ReadRecord(WorldInfoMgr::data(), lines);
    ReadRecord(HometownMgr::data(), lines);
    ReadRecord(BattleInfoMgr::data(), lines);
    return Joined(lines);
}

std::string DumpScene()
{
    Lines lines;
    for (const Ref<BuildingCtrller>& building : FarmMgr::S().TrsWolrd()->FindAllBelow<BuildingCtrller>())
        AddTree("", building->object(), lines);
    AddTree("", UIMgr::S().FindPanel(Panels::GamingPanel)->object(), lines);
    return Joined(lines);
}

std::string Difference(std::string_view before, std::string_view after, std::span<const std::string_view> mayDiffer)
{
    std::string reported;
    ReportOnlyIn("- ", Sorted(before), Sorted(after), mayDiffer, reported);
    ReportOnlyIn("+ ", Sorted(after), Sorted(before), mayDiffer, reported);
    return reported;
}
} // namespace game
