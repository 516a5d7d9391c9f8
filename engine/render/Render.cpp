#include "engine/render/Render.h"

#include <algorithm>
#include <limits>

#include <epoxy/gl.h>

#include "engine/platform/Window.h"
#include "engine/render/CameraRig.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshModifiers.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ModelNodes.h"
#include "engine/render/ParticleEffect.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/UiPainter.h"
#include "engine/render/WorldRenderer.h"
#include "engine/scene/Frame.h"
#include "engine/scene/FrameBudget.h"
#include "engine/scene/Profile.h"
#include "engine/scene/Template.h"

namespace engine {
namespace {
std::unique_ptr<WorldRenderer> s_world; // while a window is open
RenderTarget s_shown;                   // copy of the last frame, for drivers that must show it repeatedly
std::vector<void (*)(const Camera&)> s_overlays;
DrawStatistics s_last;
Quality s_quality = Quality::Full;
bool s_isDrawing = true;
int s_hiddenWorldCount = 0;
FlatBatch s_batch;
std::vector<const FlatRenderer*> s_waiting; // of the current camera, highest order first

void Blend()
{
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void DrawWaiting(int below)
{
    while (!s_waiting.empty() && s_waiting.back()->sortingOrder() < below) {
        const FlatRenderer& flat = *s_waiting.back();
        s_waiting.pop_back();
        Guard(flat.object().name(), [&flat] { flat.Draw(s_batch); });
    }
    s_batch.Draw();
}

// With a perspective camera, the world can hide flat things. With an orthographic one, only their order counts.
void DrawFlat(const Camera& camera)
{
    const Profile::Scope scope("flat things");
    constexpr int ALL = std::numeric_limits<int>::max();
    s_batch.Begin(camera);
    s_waiting = FlatRenderer::VisibleTo(camera);
    std::ranges::reverse(s_waiting);
    if (!camera.isOrthographic) {
        Blend();
        glDepthMask(false);
        DrawWaiting(ALL);
        glDepthMask(true);
    }
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_BLEND);
    s_world->Finish(camera);
    Blend();
    for (const auto draw : s_overlays)
        Guard("drawing over the world", [&] { draw(camera); });
    DrawWaiting(ALL);
    glDisable(GL_BLEND);
}

// Players can force multisampling in their driver's settings. Such a window can't be copied.
bool isSmoothed()
{
    GLint samples = 0;
    glGetIntegerv(GL_SAMPLES, &samples);
    return samples > 0;
}

void DrawFrame(float)
{
    s_last = {};
    if (!Window::isOpen() || !s_isDrawing)
        return;
    PrepareDrawing();
    s_world->BeginFrame(s_hiddenWorldCount > 0);
    for (const Ref<Camera>& camera : Camera::All()) {
        s_world->Draw(*camera);
        DrawFlat(*camera);
    }
    Frame::SendGui();
    s_world->EndFrame();
    s_last = s_world->statistics();
    s_last.calls += std::exchange(s_batch.calls, 0);
}
} // namespace

void StartRender()
{
    Classes<Component>::Add<Camera, CameraRig, ClipPlane, SurfaceOverride, MeshRenderer, SpriteRenderer, LineRenderer,
                            ParticleEffect>();
    Template::AddKey(ReadModelKey);
    Frame::On(Stage::Animation, "particles", ParticleEffect::Run);
    Frame::On(Stage::Cameras, "camera rigs", CameraRig::Run);
    Frame::On(Stage::Drawing, "drawing", DrawFrame);
}

void PrepareDrawing()
{
    if (s_world || !Window::isOpen() || !s_isDrawing)
        return;
    UiPainter::Prepare(); // first, because using a program waits for all that were started before it
    s_world = std::make_unique<WorldRenderer>(s_quality);
    FlatBatch::Prepare();
}

void StopRender()
{
    s_world = nullptr;
    s_shown = {};
    FlatBatch::Free();
}

void ShowFrame(int refreshes, double seconds)
{
    if (refreshes == 1 || !Window::hasGpuDriver() || isSmoothed())
        return Window::Show(refreshes);
    if (s_shown.size() != Window::size())
        s_shown = RenderTarget(Window::width(), Window::height(), Texture::Format::Rgba);
    s_shown.CopyFromWindow();
    Window::Show();
    while (--refreshes > 0 && FrameBudget::spent() < seconds) {
        s_shown.CopyToWindow();
        Window::Show();
    }
}

void SetDrawing(bool isOn) { s_isDrawing = isOn; }

void SetQuality(Quality quality)
{
    if (std::exchange(s_quality, quality) != quality)
        s_world = nullptr; // created again in the next frame
}

Quality currentQuality() { return s_quality; }

HiddenWorld::HiddenWorld()
{
    if (s_hiddenWorldCount++ == 0 && s_world)
        s_world->Hide();
}

HiddenWorld::~HiddenWorld() { --s_hiddenWorldCount; }
bool HiddenWorld::canShow() { return Frame::isStepped() || isReady(); }
bool HiddenWorld::isReady() { return !Window::isOpen() || !s_isDrawing || (s_world && s_world->isReady()); }

void Overlay::Add(void (*draw)(const Camera& camera))
{
    if (std::ranges::find(s_overlays, draw) == s_overlays.end())
        s_overlays.push_back(draw);
}

bool Overlay::isWaitingBelow(int order) { return !s_waiting.empty() && s_waiting.back()->sortingOrder() < order; }

void Overlay::DrawBelow(int order)
{
    Blend();
    DrawWaiting(order);
}

const DrawStatistics& DrawStatistics::Last() { return s_last; }
} // namespace engine
