#pragma once
#include <vector>

#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"

namespace game {
// Drifts slowly back and forth.
class DriftingMist : public Component {
    COMPONENT(DriftingMist, Component, m_Way)
protected:
    void OnStart() override;
private:
    float m_Way = 20; // units
};

// One island and its sign: finished, current, next, or locked behind mist.
class MapLevelPanelItem : public Component {
    COMPONENT(MapLevelPanelItem, Component, m_Isle, m_Sign, m_ImgCard, m_ImgMap, m_TxtNumber, m_TxtName, m_TxtNews,
              m_ObjDone, m_ObjProgressRoot, m_ImgFill, m_TxtProgress, m_ObjLockRoot, m_TxtLock, m_BtnNext, m_BtnCard)
public:
    void SetItem(int map);

    struct Spot {
        Vec2 isle, sign; // relative to the centre of the sea, in units
        float size = 1;  // of the island
        float signSize = 1;
    };
    void SetSpot(const Spot& spot);
private:
    Ref<engine::RectTransform> m_Isle, m_Sign;
    Ref<engine::Image> m_ImgCard, m_ImgMap, m_ImgFill;
    Ref<engine::Text> m_TxtNumber, m_TxtName, m_TxtNews, m_TxtProgress, m_TxtLock;
    Ref<SceneObject> m_ObjDone, m_ObjProgressRoot, m_ObjLockRoot;
    Ref<engine::Button> m_BtnNext, m_BtnCard; // m_BtnCard opens the postcard once all islands are finished
};

// The world map with all islands, and the player's boat on the way to the next one.
class MapLevelPanel : public DialogPanel {
    COMPONENT(MapLevelPanel, DialogPanel, m_Items, m_Boat, m_Dot)
protected:
    void OnPanelOpen() override;
    void OnFrame(float seconds) override;
private:
    void Arrange();
    void DrawRoute(Vec2 start, Vec2 end, bool isSailed);

    std::vector<Ref<MapLevelPanelItem>> m_Items;
    Ref<engine::RectTransform> m_Boat;
    Asset<engine::Template> m_Dot;
    std::vector<Ref<engine::RectTransform>> m_dots;
    Vec2 m_size{0}; // size of the current layout
};

// Asks for confirmation before the player leaves the island for good.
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
