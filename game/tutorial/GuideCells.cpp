#include "game/tutorial/GuideCells.h"

#include <map>

#include "engine/base/Classes.h"
#include "framework/core/EngineEventID.h"
#include "framework/core/Helper.h"
#include "framework/core/Log.h"
#include "framework/ui/UIDefine.h"
#include "game/ids/Names.h"
#include "game/tutorial/GuideWords.h"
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

// Whom to ask, component, method, and texts for it.
UINodeFinder CalledWidget(const Args& params)
{
    UINodeFinder finder = params.Record<UINodeFinder>(0);
    finder.call = Format("{0}.{1}", params.Text(1), params.Text(2));
    for (int i = 3; i < params.size(); ++i)
        finder.texts.Add(params[i]);
    if (!MonoFuncCall::Find(finder.call))
        Log::e("Not Find Method Info:{0}", finder.call);
    return finder;
}

static Value CommonFrom(const std::string& entry, const Args& before)
{
    const std::vector<std::string> parts = Helper::Split(entry, ':');
    if (parts.size() == 1)
        return entry;
    const Args params = ParamsFrom(parts[1], before);
    if (parts[0] == engine::ClassName<UINodeFinder>())
        return UINodeFinder{params.Text(0), params.Text(1)};
    if (parts[0] == engine::ClassName<MonoFuncCall>())
        return CalledWidget(params);
    Log::e("Create Runtime Param Failed:{0}", parts[0]);
    return {};
}

template <class T>
static std::vector<std::unique_ptr<T>> ItemsFrom(std::string_view cell, std::string_view commonParam,
                                                 std::string_view where)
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
        const Args params = parts.size() > 1 ? ParamsFrom(parts[1], common) : Args();
        if (const GuideWord* const word = GuideWord::Find(parts[0]))
            for (const std::string& fault : word->FaultsOf(params))
                Log::e("{0}{1}, in {2}", where, fault, cell);
        if (params.size() > 0)
            Guard(parts[0], [&] { made->SetParam(params); });
        items.push_back(std::move(made));
    }
    return items;
}

const engine::EnumTable* MembersOf(std::string_view enumeration)
{
    static const std::map<std::string_view, const engine::EnumTable& (*)()> NAMES{
        {"EventID", &engine::EnumTableOf<EventID>},
        {"EngineEventID", &engine::EnumTableOf<EngineEventID>},
        {"UIID", &engine::EnumTableOf<UIID>},
        {"EngineUI", &engine::EnumTableOf<EngineUI>},
        {"SDKEventID", &engine::EnumTableOf<SDKEventID>},
        {"SDKUI", &engine::EnumTableOf<SDKUI>}};
    const auto names = NAMES.find(enumeration.substr(enumeration.rfind('.') + 1));
    return names == NAMES.end() ? nullptr : &names->second();
}

int MemberFrom(std::string_view enumeration, std::string_view member)
{
    const engine::EnumTable* const members = MembersOf(enumeration);
    const auto value = members ? members->valueOf(member) : std::nullopt;
    if (!value)
        Log::e("The tutorial knows no {0} {1}", enumeration, member);
    return int(value.value_or(-1));
}

Triggers TriggersFrom(std::string_view cell, std::string_view commonParam, std::string_view where)
{
    return ItemsFrom<ITrigger>(cell, commonParam, where);
}

Commands CommandsFrom(std::string_view cell, std::string_view commonParam, std::string_view where)
{
    return ItemsFrom<AbstractGuideCommand>(cell, commonParam, where);
}
} // namespace game
