#include "services/sdk/DeviceInfo.h"

#include <cmath>

#include "engine/platform/Device.h"
#include "framework/data/LanguageTable.h"
#include "framework/ui/FloatMessage.h"
#include "services/sdk/PublisherSdk.h"

namespace game {
using engine::Device;

std::string DeviceInfo::GetDeviceID() { return std::to_string(PublisherSdk::S().deviceId()); }

std::string DeviceInfoHelper::GetDeviceModel() { return Device::isBrowser() ? "page" : "desktop"; }

float DisplayMetricsUtil::GetDPI() { return Device::dpi() > 0 ? Device::dpi() : DEFAULT_DPI; }

int DisplayMetricsUtil::GetShortSide()
{
    const Vec2 size = Device::screenSize();
    return int(std::min(size.x, size.y));
}

int DisplayMetricsUtil::GetLongSide()
{
    const Vec2 size = Device::screenSize();
    return int(std::max(size.x, size.y));
}

DisplayMetricsUtil::ScreenSize DisplayMetricsUtil::GetScreenSize()
{
    if (!s_screenSize)
        s_screenSize = GetScreenSize(PixelToDp(float(GetShortSide())));
    return *s_screenSize;
}

bool DisplayMetricsUtil::isScreenPortrait() { return Device::screenSize().x < Device::screenSize().y; }

static float Length(int pixels, float unitsAnInch = 1)
{
    return std::round(float(pixels) / DisplayMetricsUtil::GetDPI() * unitsAnInch * 10) / 10;
}

float DisplayMetricsUtil::GetShortSideInInch() { return Length(GetShortSide()); }
float DisplayMetricsUtil::GetLongSideInInch() { return Length(GetLongSide()); }
float DisplayMetricsUtil::GetShortSideInCentimeters() { return Length(GetShortSide(), 2.54f); }
float DisplayMetricsUtil::GetLongSideInCentimeters() { return Length(GetLongSide(), 2.54f); }

void AndroidClipBoard::SetText(const std::string& text)
{
    FloatMessage::S().ShowMsg(TDLanguageTable::Get("Copied"));
    engine::Clipboard::SetText(text);
}

std::string AndroidClipBoard::GetText() { return engine::Clipboard::Text(); }
} // namespace game
