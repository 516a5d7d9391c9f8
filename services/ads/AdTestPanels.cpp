#include "services/ads/AdTestPanels.h"

#include "engine/platform/Settings.h"
#include "engine/ui/Graphic.h"
#include "framework/data/LanguageTable.h"
#include "framework/ui/UIMgr.h"
#include "services/ads/AdsMgr.h"
#include "services/ads/SDKUI.h"
#include "services/standins/PublisherStandIn.h"

namespace game {
Ref<AdInterface> AdTestRow::ads() const { return AdsMgr::S().GetAdInterface(m_Input->text()); }

void AdTestRow::OnCreate()
{
    const auto show = [this] {
        if (const Ref<AdInterface> all = ads())
            all->ShowAd("test", {}, {{0, 0}, AdBox::Banner});
    };
    const auto load = [this] {
        if (const Ref<AdInterface> all = ads()) {
            all->HideAd();
            all->PreLoadAd();
        }
    };
    m_BtnShow->onClick.Add({this, show});
    m_BtnLoad->onClick.Add({this, load});
}

void AdTestRow::OnFrame(float)
{
    const Ref<AdInterface> all = ads();
    if (!all || !m_AdsAdapter)
        return m_TxtState->SetText("?");
    const bool isReady = all->CheckIsAdReady(m_AdsAdapter->adPlatform());
    m_TxtState->SetText(isReady ? "ready" : std::string(engine::Trimmed(all->GetAdNotReadyReason())));
}

static void Mark(const std::vector<Ref<engine::Button>>& choice, std::size_t chosen)
{
    for (std::size_t i = 0; i < choice.size(); ++i)
        choice[i]->object().Find<engine::Graphic>()->SetColor(engine::ColorNamed(i == chosen ? "go" : "calm"));
}

void AdTestPanel::OnUIInit()
{
    const std::vector<Ref<AdAdapter>> networks = AdsMgr::S().GetAdapters();
    for (std::size_t i = 0; i < m_Adapters.size(); ++i) {
        m_Adapters[i]->object().SetActive(i < networks.size());
        if (i < networks.size())
            m_Adapters[i]->object().FindBelow<engine::Text>()->SetText(networks[i]->className());
        m_Adapters[i]->onClick.Add({this, [this, i] { SelectAdapter(i); }});
    }
    SelectAdapter(0);
    for (std::size_t i = 0; i < m_Moods.size(); ++i)
        m_Moods[i]->onClick.Add({this, [this, i] { SelectBehaviour(i); }});
    Mark(m_Moods, std::size_t(PublisherStandIn::behaviour()));
    m_BtnVideos->onClick.Add([] { UIMgr::S().OpenPanel(Panels::VideoADPanel); });
    m_BtnNative->onClick.Add([] { UIMgr::S().OpenPanel(Panels::NativeBannerTestPanel); });
    m_BtnOthers->onClick.Add([] { UIMgr::S().OpenPanel(Panels::CrossExtensionPanel); });
}

void AdTestPanel::SelectAdapter(std::size_t index)
{
    const std::vector<Ref<AdAdapter>> networks = AdsMgr::S().GetAdapters();
    for (const Ref<AdTestRow>& row : m_Rows)
        row->SetAdapter(index < networks.size() ? networks[index] : nullptr);
    Mark(m_Adapters, index);
}

void AdTestPanel::SelectBehaviour(std::size_t index)
{
    PublisherStandIn::behaviour() = StandInBehaviour(index);
    Mark(m_Moods, index);
}

void NativeBannerTestPanel::OnPanelOpen()
{
    m_Mixed->BindAdInterface("Mixed");
    m_Mixed->DoShowAd();
}

void VideoItem::OnCreate()
{
    m_RequestButton->onClick.Add({this, [this] { m_Handler->PreLoadAd(); }});
    const auto show = [this] {
        if (m_Handler->isAdReady())
            m_Handler->ShowAd("test", m_Shown);
    };
    m_ShowButton->onClick.Add({this, show});
}

void VideoItem::SetHandler(AdHandler& handler, Run<AdEvent> shown)
{
    m_Handler = &handler;
    m_Shown = std::move(shown);
    m_Platform->SetText(handler.conf().adPlatform);
    handler.PreLoadAd();
}

void VideoItem::OnFrame(float)
{
    if (!m_Handler)
        return;
    const AdState state = m_Handler->adState();
    m_State->SetText(state == AdState::Loading  ? "AD Loading"
                     : state == AdState::Failed ? "AD Load Failed"
                     : m_Handler->isAdReady()   ? "True"
                                                : "False");
}

void ADVideoPanel::OnUIInit()
{
    m_ListVideo->SetCellRenderer({this, &ADVideoPanel::ShowItem});
    m_ShowProcessButton->onClick.Add({this, &ADVideoPanel::ShowProcess});
}

void ADVideoPanel::OnPanelOpen()
{
    constexpr std::string_view VIDEO = "Reward0";
    m_ADInterFace = AdsMgr::S().GetAdInterface(VIDEO);
    if (m_ADInterFace)
        m_ListVideo->SetDataCount(int(m_ADInterFace->GetHandlerList().size()));
}

void ADVideoPanel::ShowItem(const Ref<SceneObject>& row, int index)
{
    AdHandler& handler = *m_ADInterFace->GetHandlerList()[std::size_t(index)];
    const auto count = [this, network = handler.conf().adPlatform](AdEvent event) {
        if (event == AdEvent::ShowSuccess)
            engine::Settings::Set(network, ++m_ProcessMap[network]);
    };
    row->Find<VideoItem>()->SetHandler(handler, {this, count});
}

void ADVideoPanel::ShowProcess()
{
    std::string networks;
    int total = 0;
    for (const auto& [network, count] : m_ProcessMap) {
        networks += TDLanguageTable::GetFormat("Advert_seen", network, count);
        total += count;
    }
    m_ProcessText->SetText(total == 0 ? TDLanguageTable::Get("Advert_none")
                                      : TDLanguageTable::GetFormat("Advert_total", networks, total));
}
} // namespace game
