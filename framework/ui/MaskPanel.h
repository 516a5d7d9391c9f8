#pragma once
#include "engine/ui/Graphic.h"
#include "framework/ui/AbstractPanel.h"

namespace game {
// Dims what lies below a dialog and keeps touches from it. Dialogs open it one step below themselves.
class MaskPanel : public AbstractPanel {
    COMPONENT(MaskPanel, AbstractPanel, m_BgImage)
public:
    void Vanish(); // with the dialog that closes it then
protected:
    void OnUIInit() override;
    void OnOpen() override;        // not again when it moves from one dialog to the next
    void OnParamUpdate() override; // then, too; it may be vanishing
private:
    Ref<engine::Graphic> m_BgImage;
    Color m_OriginColor{0};
};
} // namespace game
