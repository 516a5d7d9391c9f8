#include "game/tutorial/GuideParser.h"

#include "engine/base/ClassName.h"
#include "framework/core/Helper.h"
#include "framework/core/Log.h"
#include "game/tutorial/GuideRegistry.h"
#include "game/tutorial/UINodeFinder.h"

namespace game {
static Args ParseParams(std::string_view text, const Args& common, std::string_view row)
{
    Args params;
    for (const std::string& item : Helper::String2ListString(text, ','))
        if (!item.starts_with('#'))
            params.Add(item);
        else if (const int place = Helper::String2Int(std::string_view(item).substr(1)); place < common.size())
            params.Add(common[place]);
        else {
            Log::w("{0}: Invalid Param For Process:{1}", row, text);
            params.Add({});
        }
    return params;
}

static void LogFaults(const GuideParams& params, std::string_view row, std::string_view cell)
{
    for (const std::string& fault : params.faults())
        Log::e("{0}: {1}, in {2}", row, fault, cell);
}

static Value ParseCommonParam(const std::string& entry, const Args& before, std::string_view row)
{
    const std::vector<std::string> parts = Helper::Split(entry, ':');
    if (parts.size() == 1)
        return entry;
    const Args given = ParseParams(parts[1], before, row);
    if (parts[0] == engine::ClassName<UINodeFinder>()) {
        if (given.Text(0).empty())
            Log::w("{0}: UINodeFinder Init With Invalid Param.", row);
        return UINodeFinder{given.Text(0), given.Text(1)};
    }
    if (parts[0] == engine::ClassName<MonoFuncCall>()) {
        GuideParams params(parts[0], given);
        const auto [widget] = params.Take<std::tuple<WidgetFromCall>>();
        LogFaults(params, row, entry);
        return UINodeFinder(widget);
    }
    Log::e("{0}: Create Runtime Param Failed:{1}", row, parts[0]);
    return {};
}

template <class T>
static std::vector<std::unique_ptr<T>> ParseItems(std::string_view cell, std::string_view commonParam,
                                                  std::string_view row, std::string_view kind)
{
    Args common;
    for (const std::string& entry : Helper::Split(commonParam, ';'))
        common.Add(ParseCommonParam(entry, common, row));
    std::vector<std::unique_ptr<T>> items;
    for (const std::string& item : Helper::String2ListString(cell, ';')) {
        if (item.empty())
            continue;
        const std::vector<std::string> parts = Helper::Split(item, ':');
        const Args given = parts.size() > 1 ? ParseParams(parts[1], common, row) : Args();
        GuideParams params(parts[0], given);
        if (std::unique_ptr<T> made = GuideRegistry<T>::Make(parts[0], params)) {
            LogFaults(params, row, cell);
            items.push_back(std::move(made));
        } else {
            Log::e("{0}: Create {1} Failed:{2}", row, kind, parts[0]);
        }
    }
    return items;
}

Triggers ParseTriggers(std::string_view cell, std::string_view commonParam, std::string_view row)
{
    return ParseItems<ITrigger>(cell, commonParam, row, "Trigger");
}

Commands ParseCommands(std::string_view cell, std::string_view commonParam, std::string_view row)
{
    return ParseItems<AbstractGuideCommand>(cell, commonParam, row, "Command");
}
} // namespace game
