#pragma once
#include <optional>

#include "engine/render/Render.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/AbstractPanel.h"
#include "game/ids/panels/Loading.h"

namespace game {
// Stands over everything while the game begins.
class LogoPanel : public PanelOf<Panels::LogoPanel, AbstractPanel> {
    COMPONENT(LogoPanel, AbstractPanel, m_ImgFill, m_ShowTime, m_Boat, m_ObjWait, m_ObjFailed, m_TxtDesc, m_BtnQuit)
public:
    engine::Routine HidePanel(Run<> gone);
    void ShowFailure(const std::string& text, const std::string& quit); // the game will never begin
protected:
    void OnPanelOpen(Run<> stands) override;
    void OnFrame(float seconds) override;
private:
    Ref<engine::Image> m_ImgFill;
    float m_ShowTime = 2; // seconds to the larger part of the bar
    Ref<SceneObject> m_Boat, m_ObjWait, m_ObjFailed;
    Ref<engine::Text> m_TxtDesc;
    Ref<engine::Button> m_BtnQuit;
    std::optional<engine::Curtain> m_Curtain;
};
} // namespace game
