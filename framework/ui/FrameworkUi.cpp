#include "framework/ui/FrameworkUi.h"

#include "framework/ui/AbstractPanel.h"
#include "framework/ui/AutoTranslation.h"
#include "framework/ui/CountLabels.h"
#include "framework/ui/FloatMessage.h"
#include "framework/ui/ListView.h"
#include "framework/ui/LogConsole.h"
#include "framework/ui/MaskPanel.h"
#include "framework/ui/SortingOrderObserver.h"
#include "framework/ui/SoundButton.h"
#include "framework/ui/TipsPanel.h"
#include "framework/ui/TransitionPanel.h"
#include "framework/ui/TweenHelper.h"
#include "framework/ui/UIMgr.h"
#include "framework/ui/ViewBehaviours.h"
#include "framework/ui/WorldUI.h"

namespace game {
void RegisterFrameworkUiTypes()
{
    engine::Classes<Component>::Add<
        AbstractPanel, AlwaysLookAtCam, AnimMoveUp, AutoTranslation, AutoTranslationImg, ButtonSoundCompo,
        ColorFadeTransition, CombineMesh, ExitPanel, FloatMessagePanel, GrideLayout, LanguageSwitch, LogConsole,
        MaskPanel, MultiStepProgressBar, NumberUpdateAnim, PositionTweenBehaviour, ProgressPositionSetter, RotateSelf,
        SortingOrderObserver, SoundButton, TextCountChanger, TimeLabel, TipsPanel, TransitionPanel, UGridListView,
        UIMgr, UIRoot, USimpleListView, VerticalLayout, WorldUIBindPos, WorldUIBindTransform>();
}
} // namespace game
