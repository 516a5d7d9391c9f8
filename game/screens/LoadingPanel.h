#pragma once
#include "framework/ui/AbstractAnimPanel.h"

namespace game {
// Covers the screen from the request for a new scene until the scene is loaded.
class LoadingPanel : public AbstractAnimPanel {
    COMPONENT(LoadingPanel, AbstractAnimPanel, m_TrsMask)
protected:
    void OnUIInit() override { m_TrsMask->SetLocalScale(0); }
    void OnOpen() override;
    void OnPanelShowBegin() override;
    void OnPanelHideComplete() override;
private:
    void OnSceneLoaded();

    Ref<SceneObject> m_TrsMask;
};
} // namespace game
