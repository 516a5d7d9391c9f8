#pragma once
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"

namespace game {
// One island: left behind, the player's own, the next one, or still out of reach.
class MapLevelPanelItem : public Component {
    COMPONENT(MapLevelPanelItem, Component, m_ImgCard, m_ImgMap, m_TxtNumber, m_TxtName, m_TxtNews, m_ObjDone,
              m_ObjProgressRoot, m_ImgFill, m_TxtProgress, m_ObjLockRoot, m_TxtLock, m_BtnNext)
public:
    void SetItem(int map);
private:
    Ref<engine::Image> m_ImgCard, m_ImgMap, m_ImgFill;
    Ref<engine::Text> m_TxtNumber, m_TxtName, m_TxtNews, m_TxtProgress, m_TxtLock;
    Ref<SceneObject> m_ObjDone, m_ObjProgressRoot, m_ObjLockRoot;
    Ref<engine::Button> m_BtnNext;
};

// The islands and how far the player has come.
class MapLevelPanel : public DialogPanel {
    COMPONENT(MapLevelPanel, DialogPanel, m_Items)
protected:
    void OnPanelOpen() override;
private:
    std::vector<Ref<MapLevelPanelItem>> m_Items;
};

// Asks before the player leaves his island for good.
class MapLevelConfirmPanel : public DialogPanel {
    COMPONENT(MapLevelConfirmPanel, DialogPanel, m_ImgMap, m_TxtName, m_TxtNews, m_TxtSure, m_BtnBack, m_BtnGo)
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
private:
    Ref<engine::Image> m_ImgMap;
    Ref<engine::Text> m_TxtName, m_TxtNews, m_TxtSure;
    Ref<engine::Button> m_BtnBack, m_BtnGo;
};
} // namespace game
