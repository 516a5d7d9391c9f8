#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/Engine.h"
#include "game/ids/ItemTypeEnum.h"

namespace game {
// Shows how many coins, gems or tickets the player has, on whatever screen it stands; nobody needs to tell it. What flies
// to it counts when it arrives.
class GamingPropertyItem : public Component {
    COMPONENT(GamingPropertyItem, Component, m_Type, m_ImgIcon, m_TxtVal)
public:
    void DoAnim() { m_DoUpdateAnim = true; } // soon: many gains in a row make one movement
    void DoTxtAnim();                        // at once
    void Fetch(Vec3 from);                   // what it doesn't show yet flies to it
    Ref<SceneObject> TransIcon() const { return m_ImgIcon->object(); }
protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame(float seconds) override;
private:
    void OnPackItemStack(ItemTypeEnum type);
    std::int64_t owned() const;
    void CountUp();

    ItemTypeEnum m_Type{};
    Ref<engine::Image> m_ImgIcon;
    Ref<engine::Text> m_TxtVal;
    std::int64_t m_shown = 0, m_before = 0; // the second one without what is on its way
    bool m_isCounting = false, m_DoUpdateAnim = false;
    int m_DoUpdateCount = 0; // frames since the last movement
};
} // namespace game
