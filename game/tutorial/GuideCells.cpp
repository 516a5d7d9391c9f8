#include "game/tutorial/GuideCells.h"

#include <map>

#include "engine/base/Classes.h"
#include "framework/core/EngineEventID.h"
#include "framework/core/Helper.h"
#include "framework/core/Log.h"
#include "framework/ui/UIDefine.h"
#include "game/ids/EventID.h"
#include "game/ids/UIID.h"
#include "game/tutorial/UINodeFinder.h"
#include "services/ads/SDKUI.h"
#include "services/sdk/SDKEventID.h"

namespace game {
using engine::Classes;

static Args ParamsFrom(std::string_view text, const Args& common)
{
    Args params;
    for (const std::string& item : Helper::String2ListString(text, ','))
        if (!item.starts_with('#'))
            params.Add(item);
        else if (const int place = Helper::String2Int(std::string_view(item).substr(1)); place < common.size())
            params.Add(common[place]);
        else {
            Log::w("Invalid Param For Process:{0}", text);
            params.Add({});
        }
    return params;
}

static Value CommonFrom(const std::string& entry, const Args& before)
{
    const std::vector<std::string> parts = Helper::Split(entry, ':');
    if (parts.size() == 1)
        return entry;
    if (parts[0] != engine::ClassName<UINodeFinder>()) {
        Log::e("Create Runtime Param Failed:{0}", parts[0]);
        return {};
    }
    const Args params = ParamsFrom(parts[1], before);
    return UINodeFinder{params.Text(0), params.Text(1)};
}

template <class T> static std::vector<std::unique_ptr<T>> ItemsFrom(std::string_view cell, std::string_view commonParam)
{
    Args common;
    for (const std::string& entry : Helper::Split(commonParam, ';'))
        common.Add(CommonFrom(entry, common));
    std::vector<std::unique_ptr<T>> items;
    for (const std::string& item : Helper::Split(cell, ';')) {
        const std::vector<std::string> parts = Helper::Split(item, ':');
        auto made = item.empty() ? nullptr : Classes<T>::Create(parts[0]);
        if (!made)
            continue;
        if (parts.size() > 1)
            Guard(parts[0], [&] { made->SetParam(ParamsFrom(parts[1], common)); });
        items.push_back(std::move(made));
    }
    return items;
}

int MemberFrom(std::string_view enumeration, std::string_view member)
{
    static const std::map<std::string_view, const engine::EnumTable& (*)()> NAMES{
        {"EventID", &engine::EnumTableOf<EventID>},
        {"EngineEventID", &engine::EnumTableOf<EngineEventID>},
        {"UIID", &engine::EnumTableOf<UIID>},
        {"EngineUI", &engine::EnumTableOf<EngineUI>},
        {"SDKEventID", &engine::EnumTableOf<SDKEventID>},
        {"SDKUI", &engine::EnumTableOf<SDKUI>}};
    const auto names = NAMES.find(enumeration.substr(enumeration.rfind('.') + 1));
    const auto value = names == NAMES.end() ? std::nullopt : names->second().valueOf(member);
    if (!value)
        Log::e("The tutorial knows no {0} {1}", enumeration, member);
    return int(value.value_or(-1));
}

Triggers TriggersFrom(std::string_view cell, std::string_view commonParam)
{
    return ItemsFrom<ITrigger>(cell, commonParam);
}

Commands CommandsFrom(std::string_view cell, std::string_view commonParam)
{
    return ItemsFrom<AbstractGuideCommand>(cell, commonParam);
}
} // namespace game
