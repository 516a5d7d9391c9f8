#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/extras/ui/NetImageView.h"
#include "framework/ui/DialogPanel.h"
#include "framework/ui/ListView.h"
#include "services/sdk/AppConfigTable.h"

namespace game {
// Promotes another application of the publisher, and opens its store page.
class CrossExtensionView : public Component {
    COMPONENT(CrossExtensionView, Component, m_IconImage, m_PreviewImage, m_DescLabel, m_NameLabel, m_DownloadButton,
              m_AutoShow)
public:
    void SetIdentifyer(const std::optional<TDAppConfigTable::ConfigHandler>& application);
protected:
    void OnCreate() override;
private:
    Maybe<NetImageView> m_IconImage, m_PreviewImage;
    Ref<engine::Text> m_DescLabel, m_NameLabel;
    Ref<engine::Button> m_DownloadButton;
    bool m_AutoShow = false; // shows a random one
    TDAppConfigTable::ConfigHandler m_ConfigHandler;
};

// Lists all applications in the table.
class CrossExtensionPanel : public DialogPanel {
    COMPONENT(CrossExtensionPanel, DialogPanel, m_ListView)
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
private:
    Ref<IUListView> m_ListView;
    std::vector<TDAppConfigTable::ConfigHandler> m_HandlerList;
};
} // namespace game
