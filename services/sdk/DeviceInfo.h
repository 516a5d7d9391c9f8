#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace game {
struct DeviceInfo {
    static constexpr std::string_view GetOpenGL() { return "30000"; } // the required version, OpenGL ES 3.0, in hex
    static std::string GetDeviceID(); // a random number per installation, unrelated to the device
};

// None of these can identify a player elsewhere.
struct DeviceInfoHelper {
    static std::string GetUUID() { return DeviceInfo::GetDeviceID(); }
    static std::string GetDeviceModel();        // "page" or "desktop"
    static std::string GetIDFA() { return ""; } // the advertising id
    static bool HasIDFA() { return false; }
};

// Sizes that don't depend on the pixel density: 160 dp are an inch.
struct DisplayMetricsUtil {
    static constexpr float DEFAULT_DPI = 160; // for screens that don't report it

    enum class ResolutionType { ldpi, mdpi, hdpi, xhdpi };
    enum class ScreenSize { smartphoneSmall, smartphone, tablet };

    static float GetDPI();
    static float GetScale() { return GetDPI() / DEFAULT_DPI; }
    static int DpToPixel(float dp) { return DpToPixel(dp, GetScale()); }
    static int PixelToDp(float pixels) { return PixelToDp(pixels, GetScale()); }
    static constexpr int DpToPixel(float dp, float scale) { return int(dp * scale + 0.5f); }
    static constexpr int PixelToDp(float pixels, float scale) { return int(pixels / scale - 0.5f); }

    static ResolutionType GetResolutionType() { return GetResolutionType(GetScale()); }
    static constexpr ResolutionType GetResolutionType(float scale)
    {
        using enum ResolutionType;
        return scale > 1.5f ? xhdpi : scale > 1 ? hdpi : scale > 0.75f ? mdpi : ldpi;
    }
    static ScreenSize GetScreenSize(); // measured only on the first call
    static constexpr ScreenSize GetScreenSize(int shortSideInDP)
    {
        using enum ScreenSize;
        return shortSideInDP > 500 ? tablet : shortSideInDP >= 300 ? smartphone : smartphoneSmall;
    }
    // For debug consoles. The third one returns the cached value and measures nothing.
    static float GetDPI_Debug() { return GetDPI(); }
    static float GetScale_DEBUG() { return GetScale(); }
    static ScreenSize GetScreenSize_DEBUG() { return s_screenSize.value_or(ScreenSize::smartphoneSmall); }

    static bool IsScreenSizeSmartphoneSmall() { return GetScreenSize() == ScreenSize::smartphoneSmall; }
    static bool IsScreenSizeSmartphone() { return GetScreenSize() == ScreenSize::smartphone; }
    static bool IsScreenSizeTablet() { return GetScreenSize() == ScreenSize::tablet; }
    static int GetShortSide(); // pixels
    static int GetLongSide();
    static bool isScreenPortrait();
    static float GetShortSideInInch();
    static float GetLongSideInInch();
    static float GetShortSideInCentimeters();
    static float GetLongSideInCentimeters();
    static int GetShortSideInDP() { return PixelToDp(float(GetShortSide())); }
    static int GetLongSideInDP() { return PixelToDp(float(GetLongSide())); }
private:
    static inline std::optional<ScreenSize> s_screenSize;
};

struct AndroidClipBoard {
    static void SetText(const std::string& text); // and shows a message
    static std::string GetText();
};
} // namespace game
