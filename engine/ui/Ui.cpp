/*
 * Connects the UI to the engine's frame. One callback reads input, one rebuilds the flat tree of
 * layers and starts new statistics, and one paints the layers that belong to a camera. A canvas
 * without a camera is painted by its WorldCanvas instead, through the same DrawLayer and the same
 * painter. DrawLayer only queues graphics, so Paint has to run before anything else may draw on
 * top of them.
 */
#include "engine/ui/Ui.h"

#include <ctime>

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
#include "engine/ui/InputField.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Materials.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TemplateKeys.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiAssets.h"
#include "engine/ui/WorldCanvas.h"

namespace engine {
namespace {
constexpr float WORLD_DETAIL = 1.5f; // pixels per unit, for texts in the world

// s_current collects from one LayOutAll to the next, which then moves it to s_last, so that
// readers get the numbers of a complete frame.
FlatStatistics s_last, s_current;

// Adds the time of its scope when it is destroyed. Scopes must not be nested, or the inner time
// would count twice.
class Stopwatch {
public:
    ~Stopwatch() { s_current.milliseconds += Now() - m_begin; }
private:
    static double Now() // CPU time of this thread
    {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        // In milliseconds: 2 s and 500000 ns give 2000.5.
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
    }
    double m_begin = Now();
};

UiPainter& Painter()
{
    static auto& painter = *new UiPainter;
    return painter;
}

void DrawLayer(const FlatTree::Layer& layer, const Camera& camera, float pixelsPerUnit)
{
    const Stopwatch watch;
    const std::uint32_t seen = camera.layers();
    for (const FlatTree::Item& item : layer.items) {
        const Graphic& graphic = *item.graphic;
        // For an item on layer 5, the shift brings bit 5 of the camera's mask to the lowest place,
        // where it is tested.
        if (!(seen >> item.layer & 1) || item.opacity <= 0)
            continue;
        // The rect grows by 40 units on each side before the clip test, so a 100 by 50 rect is
        // tested as 180 by 130. What a mesh draws slightly outside its rect therefore doesn't
        // vanish too early.
        const Rect rect = item.rect->currentRect(),
                   bounds = item.place.Bounds({rect.min - Vec2(40), rect.max + Vec2(40)});
        if (CommonArea(bounds, item.clip).isEmpty())
            continue;
        Color color = graphic.shownColor.value_or(graphic.color());
        color.a *= item.opacity;
        Painter().Add(graphic.mesh({rect, pixelsPerUnit, item.background, Atlas::revision()}), item.place, color,
                      item.clip, graphic.material(), graphic.inputs());
        ++s_current.graphics;
    }
}

void Draw(const Camera& camera)
{
    const Mat4 toClip = camera.projection() * camera.view();
    const Canvas* root = nullptr;
    for (const FlatTree::Layer* layer : FlatTree::layers()) {
        // This also skips canvases without a camera, which are left to WorldCanvas.
        if (layer->root->camera().get() != &camera)
            continue;
        // What is queued so far lies below the overlay and must be painted first. Clearing root
        // afterwards makes the next lines set the canvas matrix again, even if the canvas is the
        // same as before.
        if (Overlay::isWaitingBelow(layer->order)) {
            Painter().Paint();
            Overlay::DrawBelow(layer->order);
            root = nullptr;
        }
        if (std::exchange(root, layer->root) != layer->root)
            Painter().SetCanvas(toClip * layer->root->object().world());
        // A window 1080 high and a halfHeight of 5.4 give 1 pixel per unit, and a halfHeight of
        // 2.7 gives 2.
        DrawLayer(*layer, camera, Window::size().y / (camera.halfHeight * 200));
    }
    Painter().Paint();
}

void ReadInput(float)
{
    StickInput::ReadKeys();
    Touch::Update();
}

void LayOutAll(float)
{
    // The painter's count is taken before its new frame begins. The exchange comes before the
    // stopwatch, so that the time of the build counts for the new frame.
    s_current.calls = Painter().calls;
    Painter().BeginFrame();
    s_last = std::exchange(s_current, {});
    {
        const Stopwatch watch;
        FlatTree::Build();
    }
    if (Window::isOpen())
        Atlas::BeginFrame();
}
} // namespace

void WorldCanvas::Draw(FlatBatch& batch) const
{
    const Ref<Camera> camera = Camera::Main();
    const Ref<Canvas> canvas = object().Find<Canvas>();
    if (!camera || canvas->camera())
        return;
    batch.Draw(); // draws what lies below
    Painter().SetCanvas(camera->projection() * camera->view() * object().world());
    for (const FlatTree::Layer* layer : FlatTree::layers())
        if (layer->root == canvas.get())
            DrawLayer(*layer, *camera, WORLD_DETAIL);
    // Paints before returning, so that the canvas keeps its place between what the batch draws
    // before and after it.
    Painter().Paint();
}

const FlatStatistics& FlatStatistics::Last() { return s_last; }

void StopUi()
{
    Touch::Forget();
    StickInput::Clear();
    UiAssets::Forget();
    Atlas::Clear();
    UiPainter::Free();
}

void StartUi()
{
    StartTween();
    StartRender();
    AddMaterials();
    Classes<Component>::Add<RectTransform, Canvas, WorldCanvas, HitTester, Mask, LayoutGroup, Graphic, Image, RawImage,
                            Text, Button, Toggle, ToggleGroup, InputField, ScrollView, Joystick, AnimatedElement>();
    Layers::Name(5, "UI");
    Layers::Name(10, "HiddenUI"); // stays active, but no camera shows it
    Template::AddKey(ReadFlatKey);
    Picture::AllowPreloading();
    Frame::On(Stage::Input, "pointer", ReadInput);
    Frame::On(Stage::Layout, "layout", LayOutAll);
    Overlay::Add(Draw);
}
} // namespace engine
