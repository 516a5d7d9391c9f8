#include "services/ads/CrossExtensionPanel.h"

#include "services/sdk/RemoteConfigMgr.h"

namespace game {
void CrossExtensionView::OnCreate()
{
    m_DownloadButton->onClick.Add({this, [this] { RemoteConfigMgr::OpenAppDownloadUrl(m_ConfigHandler); }});
    if (m_AutoShow)
        SetIdentifyer(TDAppConfigTable::GetRandomExtensionConfig());
}

void CrossExtensionView::SetIdentifyer(const std::optional<TDAppConfigTable::ConfigHandler>& application)
{
    if (!application || application->identifier == m_ConfigHandler.identifier)
        return;
    m_ConfigHandler = *application;
    if (m_IconImage)
        m_IconImage->SetImageUrl(application->icon());
    if (m_PreviewImage)
        m_PreviewImage->SetImageUrl(application->preview_image());
    m_NameLabel->SetText(application->name());
    m_DescLabel->SetText(application->desc());
}

void CrossExtensionPanel::OnUIInit()
{
    const auto show = [this](const Ref<SceneObject>& row, int index) {
        row->Find<CrossExtensionView>()->SetIdentifyer(m_HandlerList[std::size_t(index)]);
    };
    m_ListView->SetCellRenderer({this, show});
}

void CrossExtensionPanel::OnPanelOpen()
{
    m_HandlerList = TDAppConfigTable::GetConfigHandlerList();
    m_ListView->SetDataCount(int(m_HandlerList.size()));
}
} // namespace game
