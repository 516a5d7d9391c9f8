#pragma once
#include "engine/base/EnumNames.h"
#include "framework/core/Event.h"

namespace game {
class KeyCodeEventInfo;

enum class EngineEventID {
    EngineEventIDMin = 1000000,
    OnPanelUpdate,
    OnGuideIdChange,
    OnGuideFinish,
    OnGuideStepFinish,
    OnApplicationFocusChange,
    OnApplicationPauseChange,
    OnAfterApplicationPauseChange,
    OnAfterApplicationFocusChange,
    OnApplicationQuit,
    BackKeyDown,
    OnShare2Social,
    OnAchievementComplate,
    OnAchievementFinish,
    OnDateUpdate,
    OnSignStateChange,
    OnShareCaptureBegin,
    OnShareCaptureEnd,
    OnLanguageChange,
    OnLanguageTableSwitchFinish,
    OnNeedShowBanner,
    OnNeedHideBanner,
    OnWorldHandBeClick,
};

// The framework's own events and their values.
namespace Events {
// The set or order of visible panels may have changed.
inline constexpr Event<> OnPanelUpdate{EngineEventID::OnPanelUpdate};
inline constexpr Event<int> OnGuideIdChange{EngineEventID::OnGuideIdChange};                    // lesson
inline constexpr Event<int> OnGuideFinish{EngineEventID::OnGuideFinish};                        // lesson
inline constexpr Event<int> OnGuideStepFinish{EngineEventID::OnGuideStepFinish};                // step
inline constexpr Event<bool> OnApplicationFocusChange{EngineEventID::OnApplicationFocusChange}; // has focus
inline constexpr Event<bool> OnApplicationPauseChange{EngineEventID::OnApplicationPauseChange}; // is paused
inline constexpr Event<> OnApplicationQuit{EngineEventID::OnApplicationQuit};
inline constexpr Event<Ref<KeyCodeEventInfo>> BackKeyDown{EngineEventID::BackKeyDown}; // its handler calls Process()
inline constexpr Event<> OnDateUpdate{EngineEventID::OnDateUpdate};                    // a new calendar day
inline constexpr Event<> OnLanguageChange{EngineEventID::OnLanguageChange};
inline constexpr Event<> OnLanguageTableSwitchFinish{EngineEventID::OnLanguageTableSwitchFinish};
// A tap on the tutorial's hand while it points at no widget.
inline constexpr Event<> OnWorldHandBeClick{EngineEventID::OnWorldHandBeClick};

// Nothing listens to the events below yet. The OnAfter events are sent when all listeners of the original event have
// run, and are meant for saving.
inline constexpr Event<bool> OnAfterApplicationFocusChange{EngineEventID::OnAfterApplicationFocusChange};
inline constexpr Event<bool> OnAfterApplicationPauseChange{EngineEventID::OnAfterApplicationPauseChange};
inline constexpr Event<> OnShare2Social{EngineEventID::OnShare2Social};
inline constexpr Event<> OnSignStateChange{EngineEventID::OnSignStateChange};
inline constexpr Event<> OnShareCaptureBegin{EngineEventID::OnShareCaptureBegin};
inline constexpr Event<> OnShareCaptureEnd{EngineEventID::OnShareCaptureEnd};
inline constexpr Event<> OnNeedShowBanner{EngineEventID::OnNeedShowBanner};
inline constexpr Event<> OnNeedHideBanner{EngineEventID::OnNeedHideBanner};
} // namespace Events
} // namespace game

template <> struct engine::EnumSpans<game::EngineEventID> {
    static constexpr std::pair<int, int> spans[] = {{1000000, 1000022}};
};
