#pragma once
#include "engine/base/EnumNames.h"

namespace game {
// The framework's own events, with what they carry.
enum class EngineEventID {
    EngineEventIDMin = 1000000,
    OnPanelUpdate,                 // the set or order of visible panels may have changed
    OnGuideIdChange,               // guide id
    OnGuideFinish,                 // guide id
    OnGuideStepFinish,             // step id
    OnApplicationFocusChange,      // has focus
    OnApplicationPauseChange,      // is paused
    OnAfterApplicationPauseChange, // is paused; the saves are written now
    OnAfterApplicationFocusChange, // has focus
    OnApplicationQuit,
    BackKeyDown, // KeyCodeEventInfo, which who handles the key marks
    OnShare2Social,
    OnAchievementComplate,
    OnAchievementFinish,
    OnDateUpdate, // a new calendar day
    OnSignStateChange,
    OnShareCaptureBegin,
    OnShareCaptureEnd,
    OnLanguageChange,
    OnLanguageTableSwitchFinish,
    OnNeedShowBanner,
    OnNeedHideBanner,
    OnWorldHandBeClick,
};
} // namespace game

template <> struct engine::EnumSpans<game::EngineEventID> {
    static constexpr std::pair<int, int> spans[] = {{1000000, 1000022}};
};
