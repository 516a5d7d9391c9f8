#include "framework/extras/Extras.h"

#include "framework/extras/core/AppLoopMgr.h"
#include "framework/extras/core/AutoRecycleObject.h"
#include "framework/extras/core/SceneObjectPool.h"
#include "framework/extras/data/NetRes.h"
#include "framework/extras/data/ResDownloader.h"
#include "framework/extras/data/SceneLogicMgr.h"
#include "framework/extras/ui/AutoTranslationImg.h"
#include "framework/extras/ui/ButtonSoundCompo.h"
#include "framework/extras/ui/CaptureHelper.h"
#include "framework/extras/ui/CountLabels.h"
#include "framework/extras/ui/ExitPanel.h"
#include "framework/extras/ui/GridListView.h"
#include "framework/extras/ui/LayoutHelpers.h"
#include "framework/extras/ui/LineMesh.h"
#include "framework/extras/ui/MsgBox.h"
#include "framework/extras/ui/NetImageView.h"
#include "framework/extras/ui/ParticalCtrl.h"
#include "framework/extras/ui/PopupMenu.h"
#include "framework/extras/ui/ProfilerDebugger.h"
#include "framework/extras/ui/Renderers.h"
#include "framework/extras/ui/Tip.h"
#include "framework/extras/ui/TransitionPanel.h"
#include "framework/extras/ui/TweenHelper.h"
#include "framework/extras/ui/UiEffects.h"
#include "framework/extras/ui/ViewBehaviours.h"
#include "framework/extras/ui/WorldRoot.h"
#include "framework/extras/ui/WorldUIBindPos.h"
#include "framework/ui/SpriteSet.h"

namespace game {
void RegisterExtrasTypes()
{
    using Components = engine::Classes<Component>;
    Components::Add<AppLoopMgr, AutoRecycleObject, CaptureHelperTester, MemoryMgr, ModelShow3D, SceneLogicMgr,
                    SceneObjectPoolMgr, WorldMgr, WorldRoot>();
    Components::Add<AutoTranslationImg, BtnSelfCttler, ButtonSoundCompo, ContentSizeFitter, PolygonButton, PopButton,
                    SpriteSet, UGridListView, WorldUIBindPos>();
    Components::Add<ColorFadeTransition, CustomPopopMeau, ExitPanel, MsgBoxPanel, NetImageView, PopupAction, PopupMenu,
                    TipButton, TipPanel, TransitionPanel>();
    Components::Add<MultiStepProgressBar, NumberUpdateAnim, ProgressPositionSetter, TextCountChanger, TimeLabel>();
    Components::Add<AlphaGradient, AnimMoveUp, CircleRotateAnim, CloudAnim, EffectMask, FlipAnim, LineMesh, MyMask,
                    PositionTweenBehaviour, RotateSelf, StarAnim, SwitchAnimShaderEffect, TextJump, UIMeshModify,
                    UITweenSprite>();
    Components::Add<AlwaysLookAtCam, AsyncSpriteRenderer, AutoDisableBehaviour, ButtonClickStay, CameraSizeAdjuster,
                    ClosePanelMask, CombineMesh, FollowTarget, GrideLayout, MeshUpdater, ParticalCtrl, PositionAdjuster,
                    ProfilerDebugger, ScrollRectAutoAdjustPosition, SizeAdjuster, ToggleExtend, VerticalLayout>();
    [[maybe_unused]] static const bool areKnown = [] {
        NetRes::RegisterKinds();
        HotUpdateRes::RegisterKind();
        return true;
    }();
}
} // namespace game
