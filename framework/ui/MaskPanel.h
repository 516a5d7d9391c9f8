#pragma once
#include "engine/ui/Graphic.h"
#include "framework/ui/AbstractPanel.h"

namespace game {
// Dims everything below a dialog and blocks touches there. Dialogs open it one step below themselves.
class MaskPanel : public AbstractPanel {
    COMPONENT(MaskPanel, AbstractPanel, m_BgImage)
public:
    void FadeOut(); // fades out while the dialog hides, which then closes it
protected:
    void OnUIInit() override;
    void OnOpen() override;        // not called when it moves from one dialog to the next
    void OnParamUpdate() override; // called then as well; the mask may be fading out
private:
    Ref<engine::Graphic> m_BgImage;
    Color m_OriginColor{0};
};
} // namespace game
