#include "game/screens/LogoPanel.h"

#include "engine/host/Engine.h"
#include "engine/platform/Device.h"
#include "engine/scene/Frame.h"
#include "engine/ui/UiTweens.h"
#include "framework/data/AudioMgr.h"
#include "game/ids/AudioID.h"

namespace game {
void LogoPanel::OnPanelOpen(Run<> opened)
{
    m_HiddenWorld.emplace();
    m_ImgFill->SetFill(0);
    FillTo(m_ImgFill, 0.6f, m_ShowTime);
    opened();
}

void LogoPanel::OnFrame(float)
{
    if (m_ObjWait->isActive())
        engine::Engine::RequestFastFrame();
}

void LogoPanel::ShowFailure(const std::string& text, const std::string& quit)
{
    constexpr float LIST = 14; // degrees of tilt
    m_ObjWait->SetActive(false);
    m_ObjFailed->SetActive(true);
    m_TxtDesc->SetText(text);
    m_BtnQuit->object().SetActive(!engine::Device::isBrowser());
    m_TxtQuit->SetText(quit);
    m_BtnQuit->onClick.Add([] { engine::Frame::RequestQuit(); });
    RotateTo(m_Boat, {0, 0, LIST}, 1).With(engine::Ease::OutBack).Unscaled();
}

// The progress bar is only for show, so it never delays the game: the logo closes as soon as the island can be drawn.
engine::Routine LogoPanel::WaitForWorld()
{
    FillTo(m_ImgFill, 1, 0);
    co_await engine::NextFrame(); // in which everything just loaded is checked
    if (!engine::HiddenWorld::canShow())
        co_await engine::Until(&engine::HiddenWorld::canShow);
    m_HiddenWorld.reset();
}

engine::Routine LogoPanel::HidePanel(Run<> hidden)
{
    co_await WaitForWorld();
    CloseSelfPanel();
    hidden();
}

engine::Routine LogoPanel::HideWithArrival(Run<> hidden)
{
    m_Arrival->Prepare();
    m_Arrival->ShowFromAbove();
    m_HiddenWorld.emplace(); // renew it: the island hasn't been drawn from this view yet
    co_await WaitForWorld();
    AudioMgr::S().PlaySound(AudioID::GULLS);
    m_ObjWait->SetActive(false);
    m_Arrival->object().SetActive(true);
    SetHideMask(PanelHideMask::Hide);
    co_await m_Arrival->Play(m_Sky, m_Sea);
    CloseSelfPanel();
    hidden();
}
} // namespace game
