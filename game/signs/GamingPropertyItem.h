#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/Engine.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
// Shows how many coins, gems or tickets the player has, on any screen and without being notified. Pieces that fly to it
// are only decoration.
class GamingPropertyItem : public Component {
    COMPONENT(GamingPropertyItem, Component, m_Type, m_ImgIcon, m_TxtVal)
public:
    void DoAnim() { m_DoUpdateAnim = true; } // soon: several gains in a row share one animation
    void DoTxtAnim();                        // at once
    Ref<SceneObject> TransIcon() const { return m_ImgIcon->object(); }
protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame(float seconds) override;
private:
    void OnPackItemStack(ItemTypeEnum type);

    ItemTypeEnum m_Type{};
    Ref<engine::Image> m_ImgIcon;
    Ref<engine::Text> m_TxtVal;
    bool m_DoUpdateAnim = false;
    int m_DoUpdateCount = 0; // frames since the last animation
};
} // namespace game
