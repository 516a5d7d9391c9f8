#include "framework/shelf/Shelf.h"

#include "framework/shelf/core/AppLoopMgr.h"
#include "framework/shelf/core/AutoRecycleObject.h"
#include "framework/shelf/core/SceneObjectPool.h"
#include "framework/shelf/data/NetRes.h"
#include "framework/shelf/data/ResDownloader.h"
#include "framework/shelf/data/SceneLogicMgr.h"
#include "framework/shelf/ui/AutoTranslationImg.h"
#include "framework/shelf/ui/ButtonSoundCompo.h"
#include "framework/shelf/ui/CaptureHelper.h"
#include "framework/shelf/ui/CountLabels.h"
#include "framework/shelf/ui/ExitPanel.h"
#include "framework/shelf/ui/GridListView.h"
#include "framework/shelf/ui/LayoutHelpers.h"
#include "framework/shelf/ui/LineMesh.h"
#include "framework/shelf/ui/MsgBox.h"
#include "framework/shelf/ui/NetImageView.h"
#include "framework/shelf/ui/ParticalCtrl.h"
#include "framework/shelf/ui/PopupMenu.h"
#include "framework/shelf/ui/ProfilerDebugger.h"
#include "framework/shelf/ui/Renderers.h"
#include "framework/shelf/ui/Tip.h"
#include "framework/shelf/ui/TransitionPanel.h"
#include "framework/shelf/ui/TweenHelper.h"
#include "framework/shelf/ui/UiEffects.h"
#include "framework/shelf/ui/ViewBehaviours.h"
#include "framework/shelf/ui/WorldRoot.h"
#include "framework/shelf/ui/WorldUIBindPos.h"
#include "framework/ui/SpriteSet.h"

namespace game {
void RegisterShelfTypes()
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
