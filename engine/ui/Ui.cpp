#include "engine/ui/Ui.h"

#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Render.h"
#include "engine/render/UiPainter.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Template.h"
#include "engine/ui/AnimatedElement.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/FlatTree.h"
#include "engine/ui/Image.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TemplateKeys.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace engine {
namespace {
constexpr float WORLD_DETAIL = 1.5f;    // pixels of a unit, for texts that stand in the world

FlatStatistics s_statistics;

UiPainter& Painter()
{
    static auto& painter = *new UiPainter;
    return painter;
}

bool isShownBy(const Canvas& root, const Camera& camera)
{
    const Ref<Camera> own = root.camera();
    return own ? own.get() == &camera : camera.sees(root.object());
}

void DrawLayer(const FlatTree::Layer& layer, const Camera& camera, float pixelsPerUnit)
{
    const std::uint32_t seen = camera.layers();
    for (const FlatTree::Item& item : layer.items) {
        const Graphic& graphic = *item.graphic;
        if (!(seen >> item.layer & 1) || item.opacity <= 0)
            continue;
        const Rect rect = graphic.rect().settled(), bounds = item.place.Bounds({rect.min - Vec2(40), rect.max + Vec2(40)});
        if (Common(bounds, item.clip).isEmpty())
            continue;
        Color color = graphic.shownColor.value_or(graphic.color());
        color.a *= item.opacity;
        Painter().Add(graphic.mesh({rect, pixelsPerUnit, item.ground, Atlas::edition()}), item.place, color, item.clip, graphic.material(), graphic.inputs());
        ++s_statistics.graphics;
    }
}

void Draw(const Camera& camera)
{
    const Mat4 toClip = camera.projection() * camera.view();
    const Canvas* root = nullptr;
    for (const FlatTree::Layer* layer : FlatTree::layers()) {
        if (!isShownBy(*layer->root, camera))
            continue;
        if (Overlay::isWaitingBelow(layer->order)) {
            Painter().Paint();
            Overlay::DrawBelow(layer->order);
            root = nullptr;
        }
        if (std::exchange(root, layer->root) != layer->root)
            Painter().SetCanvas(toClip * layer->root->object().world());
        DrawLayer(*layer, camera, layer->root->camera() ? Window::size().y / (camera.halfHeight * 200) : WORLD_DETAIL);
    }
    Painter().Paint();
}

void LayOut(float)
{
    s_statistics = {std::exchange(Painter().calls, 0), std::exchange(s_statistics.graphics, 0)};
    FlatTree::Build();
    if (Window::isOpen())
        Atlas::BeginFrame();
}
} // namespace

const FlatStatistics& FlatStatistics::Last() { return s_statistics; }

void StartUi()
{
    static bool isStarted = false;
    if (std::exchange(isStarted, true))
        return;
    StartTween();
    StartRender();
    Classes<Component>::Add<RectTransform, Canvas, HitTester, Mask, LayoutGroup, Graphic, Image, RawImage, Text, Button, Toggle, ToggleGroup,
                            ScrollView, Joystick, AnimatedElement>();
    Layers::Name(5, "UI");
    Layers::Name(10, "HiddenUI"); // stays active, but no camera shows it
    Template::AddKey(ReadFlatKey);
    Frame::On(Stage::Input, "pointer", [](float) {
        Stick::ReadKeys();
        Touch::Update();
    });
    Frame::On(Stage::Layout, "layout", LayOut);
    Overlay::Add(Draw);
}
} // namespace engine
