#include "engine/ui/Preview.h"

#include "engine/render/FlatRenderer.h"
#include "engine/scene/Template.h"
#include "engine/ui/AnimatedElement.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/PointerHandler.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/TextLayout.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Ui.h"

namespace engine {
static bool s_hasSamples = false;

void ShowSamples() { s_hasSamples = true; }
bool hasSamples() { return s_hasSamples; }

Ref<SceneObject> PreviewPanel(std::string_view name)
{
    ShowSamples();
    StartUi();
    const Asset<Template> panel = Assets::Load<Template>(name), screen = Assets::Load<Template>("ui/Screen");
    if (!panel || !screen)
        return nullptr;
    const Ref<SceneObject> canvas = Instantiate(screen).Child("canvas");
    SceneObject& ground = SceneObject::Create("ground", canvas); // instead of the world
    ground.Add<RectTransform>().SetAnchors({0, 0}, {1, 1});
    ground.Add<Image>().SetColor(ColorNamed("foam"));
    SceneObject& stage = SceneObject::Create("stage", canvas);
    stage.Add<RectTransform>().SetAnchors({0, 0}, {1, 1});
    stage.SetActive(false);
    SceneObject& view = Instantiate(panel, stage);
    KeepOnly<RectTransform, Canvas, HitTester, Mask, LayoutGroup, Graphic, MeshModifier, FlatRenderer, PointerHandler,
             DragHandler, ToggleGroup, AnimatedElement>(view);
    stage.SetLayer("UI", true);
    stage.SetActive(true);
    return view;
}
} // namespace engine
