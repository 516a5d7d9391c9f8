#pragma once
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "framework/ui/DialogPanel.h"

namespace game {
struct BattleEquipmentInfoRecorder;

// A card with the details of a piece, and how it compares to another one.
class BattleEquipChangeInfo : public Component {
    COMPONENT(BattleEquipChangeInfo, Component, m_TxtName, m_TxtLvl, m_ImgIcon, m_ImgIconFrame, m_TxtAttrStr,
              m_TxtAttrSta, m_TxtAttrDex, m_TxtExtras, m_TxtExtraDes)
public:
    void SetInfo(const BattleEquipmentInfoRecorder& piece, const BattleEquipmentInfoRecorder& other);
private:
    Ref<engine::Text> m_TxtName, m_TxtLvl, m_TxtAttrStr, m_TxtAttrSta, m_TxtAttrDex;
    std::vector<Ref<engine::Text>> m_TxtExtras, m_TxtExtraDes; // two of each
    Ref<engine::Image> m_ImgIcon, m_ImgIconFrame;
};

// The player chooses between the worn piece and the new one, which is kept until then.
class BattleEquipChangePanel : public DialogPanel {
    COMPONENT(BattleEquipChangePanel, DialogPanel, m_Bg, m_ObjRootCurrent, m_InfoCurrent, m_InfoNew, m_ImgVerdict,
              m_TxtVerdict, m_BtnTake, m_BtnGiveUp)
protected:
    void OnUIInit() override;
    void OnPanelOpen() override;
private:
    void HighlightBetterChoice(bool isBetter);

    Ref<engine::RectTransform> m_Bg;
    Ref<SceneObject> m_ObjRootCurrent;
    Ref<BattleEquipChangeInfo> m_InfoCurrent, m_InfoNew;
    Ref<engine::Image> m_ImgVerdict;
    Ref<engine::Text> m_TxtVerdict; // one word above the new piece
    Ref<engine::Button> m_BtnTake, m_BtnGiveUp;
};
} // namespace game
