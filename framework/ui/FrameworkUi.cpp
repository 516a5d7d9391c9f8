#include "framework/ui/FrameworkUi.h"

#include "framework/ui/AutoTranslation.h"
#include "framework/ui/CountLabels.h"
#include "framework/ui/FloatMessage.h"
#include "framework/ui/ListView.h"
#include "framework/ui/MaskPanel.h"
#include "framework/ui/SoundButton.h"
#include "framework/ui/TipsPanel.h"
#include "framework/ui/TransitionPanel.h"
#include "framework/ui/TweenHelper.h"
#include "framework/ui/UIMgr.h"
#include "framework/ui/WorldUI.h"

namespace game {
void RegisterFrameworkUiTypes()
{
    engine::Classes<Component>::Add<AutoTranslation, AutoTranslationImg, ButtonSoundCompo, ColorFadeTransition, ExitPanel, FloatMessagePanel, MaskPanel,
                                    MultiStepProgressBar, NumberUpdateAnim, PositionTweenBehaviour, ProgressPositionSetter, SoundButton,
                                    TextCountChanger, TimeLabel, TipsPanel, TransitionPanel, UGridListView, UIMgr, UIRoot, USimpleListView,
                                    WorldUIBindPos, WorldUIBindTransform>();
}
} // namespace game
