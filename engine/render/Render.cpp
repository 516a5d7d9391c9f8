#include "engine/render/Render.h"

#include <algorithm>

#include <epoxy/gl.h>

#include "engine/base/Clock.h"
#include "engine/platform/Window.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/WorldPicture.h"
#include "engine/render/ModelNodes.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"

namespace engine {
namespace {
std::unique_ptr<WorldPicture> s_world;      // while a window is open
std::vector<void (*)(const Camera&)> s_overlays;
DrawStatistics s_last;

void DrawOverlays(const Camera& camera)
{
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (const auto draw : s_overlays)
        Guard("drawing over the world", [&] { draw(camera); });
    glDisable(GL_BLEND);
}

void DrawFrame(float)
{
    if (!Window::isOpen())
        return;
    if (!s_world)
        s_world = std::make_unique<WorldPicture>();
    s_world->BeginFrame();
    for (const Ref<Camera>& camera : Camera::All()) {
        s_world->Draw(*camera);
        DrawOverlays(*camera);
    }
    s_last = s_world->statistics();
}
} // namespace

void StartRender()
{
    Classes<Component>::Add<Camera, MeshRenderer>();
    Template::AddKey(ReadModelKey);
    Frame::On(Stage::Drawing, "drawing", DrawFrame);
}

void StopRender() { s_world = nullptr; }

void Overlay::Add(void (*draw)(const Camera& camera))
{
    if (std::ranges::find(s_overlays, draw) == s_overlays.end())
        s_overlays.push_back(draw);
}

const DrawStatistics& DrawStatistics::Last() { return s_last; }
} // namespace engine
