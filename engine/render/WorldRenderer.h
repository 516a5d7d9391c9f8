#pragma once
#include <map>
#include <memory>

#include "engine/render/OccludedFigures.h"
#include "engine/render/Render.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/VisibleMeshes.h"

namespace engine {
// Draws the world's meshes for one camera after another. The light follows the main camera; if there is none, the first
// perspective camera.
class WorldRenderer {
public:
    explicit WorldRenderer(Quality quality);

    void BeginFrame(bool isHidden);
    void EndFrame();
    void Draw(const Camera& camera);         // later drawing is still tested against its depths, until Finish
    void Finish(const Camera& camera) const; // copies the picture to the window
    const DrawStatistics& statistics() const { return m_statistics; }

    void Hide() { m_isReady = false; } // until a frame has checked what is there now
    bool isReady() const { return m_isReady; }
private:
    VisibleMeshes& ViewOf(const Camera& camera);
    void WaitForGpu();
    void UpdateLight(const Camera& camera, const VisibleMeshes& view);
    bool isLeading(const Camera& camera) const; // the light follows it
    bool Prepare(const Camera& camera);
    bool PrepareNext(const Camera& camera); // does one step; false: there may be more
    bool FitPicture() const;                // true if the size has changed
    void BindTargetOf(const Camera& camera) const;
    Vec2 SizeFor(const Camera& camera) const; // of the target that BindTargetOf selects, in pixels
    void DrawFlatShadows(const Sunlight::CasterLists& moving, const Mat4& toClip, float clouds);
    bool isDirect(const Camera& camera) const; // drawn without the intermediate picture

    MeshPainter m_painter;
    Sunlight m_sunlight;
    OccludedFigures m_occludedFigures;
    Shader m_finish;
    mutable RenderTarget m_picture; // intermediate target, drawn into before the window
    std::map<const Camera*, VisibleMeshes> m_views;
    void* m_lastFrame = nullptr; // fence behind its commands
    bool m_isLit = false;        // the light has been updated in this frame
    bool m_isHidden = false, m_isReady = false, m_isWarm = false, m_isJustRevealed = false;
    DrawStatistics m_statistics;
};
} // namespace engine
