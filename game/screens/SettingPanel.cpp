#include "game/screens/SettingPanel.h"

#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "framework/core/CustomExtensions.h"
#include "framework/core/DebugLogger.h"
#include "framework/data/AudioMgr.h"
#include "framework/data/LanguageTable.h"
#include "framework/ui/SoundButton.h"
#include "services/sdk/PublisherSdk.h"

namespace game {
using engine::Device, engine::Settings, engine::Toggle;

// With the click of all buttons, heard before it may fall silent.
static void Bind(Toggle& toggle, bool isEnabled, void (*enable)(bool))
{
    toggle.SetOn(!isEnabled);
    toggle.onChange.Add({&toggle, [enable](bool isOff) {
                             AudioMgr::S().PlaySound(SoundButton::s_defaultClickSound);
                             enable(!isOff);
                         }});
}

void SettingPanel::OnUIInit()
{
    m_BtnLogger->onClick.Add({this, &SettingPanel::OnClickLogger});
    const std::pair<Ref<engine::Button>, PublisherPage> pages[] = {{m_BtnFeedBack, PublisherPage::Feedback},
                                                                   {m_BtnPrivary, PublisherPage::Privacy},
                                                                   {m_BtnUsrPolicy, PublisherPage::Terms}};
    for (const auto& [button, page] : pages)
        button->onClick.Add({this, [page] { PublisherSdk::S().OpenPage(page); }});
    m_TxtUserId->SetText(TDLanguageTable::GetFormat("Setting_id", PublisherSdk::S().deviceId()));
    m_TxtVersion->Set("v{0}", Device::APP_VERSION);
    Bind(*m_TogSound, AudioMgr::S().isSoundEnable(), [](bool on) { AudioMgr::S().SetIsSoundEnable(on); });
    Bind(*m_TogMusic, AudioMgr::S().isMusicEnable(), [](bool on) { AudioMgr::S().SetIsMusicEnable(on); });
    Bind(*m_TogBuzz, Settings::Int(EngineDefine::BUZZ_STATE, 1) > 0,
         [](bool on) { Settings::Set(EngineDefine::BUZZ_STATE, int(on)); });
}

void SettingPanel::OnPanelOpen(const Args&) { m_LoggerShowCount = 0; }

// Nobody shows the log's window by accident, and one tap hides it.
void SettingPanel::OnClickLogger()
{
    constexpr int TAPS = 9;
    DebugLogger& log = DebugLogger::S();
    log.openSwitch = !log.openSwitch && ++m_LoggerShowCount >= TAPS;
}
} // namespace game
