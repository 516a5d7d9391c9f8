#pragma once
#include <map>
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"
#include "framework/ui/ListView.h"
#include "services/ads/AdInterface.h"
#include "services/ads/AdMixViewView.h"

// Debug panels for ads.
namespace game {
// The ads of one AdInterface, whose name can be edited.
class AdTestRow : public Component {
    COMPONENT(AdTestRow, Component, m_Input, m_BtnShow, m_BtnLoad, m_TxtState)
public:
    void SetAdapter(Ref<AdAdapter> network) { m_AdsAdapter = network; } // the network whose state is shown
protected:
    void OnCreate() override;
    void OnFrame(float seconds) override;
private:
    Ref<AdInterface> ads() const;

    Ref<engine::InputField> m_Input;
    Ref<engine::Button> m_BtnShow, m_BtnLoad; // m_BtnLoad hides ads that don't fill the screen
    Ref<engine::Text> m_TxtState;
    Ref<AdAdapter> m_AdsAdapter;
};

// Opened by AdsMgr::ShowTestView. m_Moods selects how the stand-ins behave.
class AdTestPanel : public DialogPanel {
    COMPONENT(AdTestPanel, DialogPanel, m_Rows, m_Adapters, m_Moods, m_BtnVideos, m_BtnNative, m_BtnOthers)
protected:
    void OnUIInit() override;
private:
    void SelectAdapter(std::size_t index);
    void SelectBehaviour(std::size_t index);

    std::vector<Ref<AdTestRow>> m_Rows;
    std::vector<Ref<engine::Button>> m_Adapters; // one per network; the others are hidden
    std::vector<Ref<engine::Button>> m_Moods;    // in the order of StandInBehaviour
    Ref<engine::Button> m_BtnVideos, m_BtnNative, m_BtnOthers;
};

// Ads inside a panel, in each of the three variants.
class NativeBannerTestPanel : public DialogPanel {
    COMPONENT(NativeBannerTestPanel, DialogPanel, m_Mixed)
protected:
    void OnPanelOpen() override;
private:
    Ref<AdMixViewView> m_Mixed;
};

// Loads and shows a single unit.
class VideoItem : public Component {
    COMPONENT(VideoItem, Component, m_Platform, m_State, m_RequestButton, m_ShowButton)
public:
    void SetHandler(AdHandler& handler, Run<AdEvent> shown);
protected:
    void OnCreate() override;
    void OnFrame(float seconds) override;
private:
    Ref<engine::Text> m_Platform, m_State;
    Ref<engine::Button> m_RequestButton, m_ShowButton;
    Ref<AdHandler> m_Handler;
    Run<AdEvent> m_Shown;
};

// All rewarded units, and how many ads of each network were seen since the panel was opened.
class ADVideoPanel : public DialogPanel {
    COMPONENT(ADVideoPanel, DialogPanel, m_ListVideo, m_ProcessText, m_ShowProcessButton)
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
private:
    void ShowItem(const Ref<SceneObject>& row, int index);
    void ShowProcess();

    Ref<IUListView> m_ListVideo;
    Ref<engine::Text> m_ProcessText;
    Ref<engine::Button> m_ShowProcessButton;
    Ref<AdInterface> m_ADInterFace;
    std::map<std::string, int> m_ProcessMap; // by network
};
} // namespace game
