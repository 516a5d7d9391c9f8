#include "services/ads/AdTables.h"

#include <stdexcept>

#include "engine/base/Numbers.h"
#include "framework/core/Helper.h"

namespace game {
void TDAdConfig::Reset()
{
    adPlatform = engine::LowerCase(adPlatform);
    const std::vector<int> parts = Helper::String2IntArray(birthday, '_');
    birthDayTime = parts.size() < 3 ? engine::DateTime() : engine::DateTime::Of(parts[0], parts[1], parts[2]);
    if (parts.size() >= 3 && !birthDayTime)
        throw std::invalid_argument("\"" + birthday + "\" isn't a date");
}

void TDAdConfigTable::RefreshDataList(const std::vector<AdsUnitConfig>& units) { Replace(units); }

std::vector<const TDAdConfig*> TDAdConfigTable::GetAdDataByPlatform(std::string_view platform)
{
    const std::string name = engine::LowerCase(engine::Trimmed(platform));
    std::vector<const TDAdConfig*> units;
    for (const TDAdConfig* unit : dataList())
        if (engine::Trimmed(unit->adPlatform) == name)
            units.push_back(unit);
    return units;
}

std::vector<const TDAdConfig*> TDAdConfigTable::GetAdDataByPlatformAndType(std::string_view platform, AdKind type)
{
    std::vector<const TDAdConfig*> units = GetAdDataByPlatform(platform);
    std::erase_if(units, [type](const TDAdConfig* unit) { return unit->adType != type; });
    return units;
}

static float Pixels(std::string_view type, float value, float screen)
{
    return type == "Pixel" ? std::trunc(value) : type == "Ratio" ? std::trunc(value * screen) : 0;
}

Vec2 TDAdNativeView::pixels(Vec2 screen) const
{
    return {Pixels(widthType, width, screen.x), Pixels(heightType, height, screen.y)};
}
} // namespace game
