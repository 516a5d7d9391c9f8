#pragma once
#include <optional>

#include "engine/render/Render.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractPanel.h"
#include "game/ids/panels/Loading.h"
#include "game/screens/Arrival.h"

namespace game {
// Covers the screen while the game starts.
class LogoPanel : public PanelOf<Panels::LogoPanel, AbstractPanel> {
    COMPONENT(LogoPanel, AbstractPanel, m_ImgFill, m_ShowTime, m_Sky, m_Sea, m_Boat, m_ObjWait, m_ObjFailed, m_TxtDesc,
              m_BtnQuit, m_TxtQuit, m_Arrival)
public:
    engine::Routine HidePanel(Run<> hidden);
    // Like HidePanel, for new players: sky and sea move apart and the arrival plays.
    engine::Routine HideWithArrival(Run<> hidden);
    void ShowFailure(const std::string& text, const std::string& quit); // for fatal errors: the game can't start
protected:
    void OnPanelOpen(Run<> opened) override;
    void OnFrame(float seconds) override;
private:
    engine::Routine WaitForWorld();

    Ref<engine::Image> m_ImgFill;
    float m_ShowTime = 2; // seconds until the bar reaches 60%
    Ref<engine::RectTransform> m_Sky, m_Sea;
    Ref<Arrival> m_Arrival;
    Ref<SceneObject> m_Boat, m_ObjWait, m_ObjFailed;
    Ref<engine::Text> m_TxtDesc, m_TxtQuit;
    Ref<engine::Button> m_BtnQuit;
    std::optional<engine::HiddenWorld> m_HiddenWorld;
};
} // namespace game
