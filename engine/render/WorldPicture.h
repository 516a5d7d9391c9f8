#pragma once
#include <map>
#include <memory>

#include "engine/render/Render.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/ShiningFigures.h"
#include "engine/render/WorldView.h"

namespace engine {
// Draws the meshes of the world for one camera after the other. The first one that looks into the distance, or the main
// camera, leads the light.
class WorldPicture {
public:
    explicit WorldPicture(Quality quality);

    void BeginFrame(bool isHidden);
    void EndFrame();
    void Draw(const Camera& camera);         // what follows is still tested against its depths …
    void Finish(const Camera& camera) const; // … until it stands in the window
    const DrawStatistics& statistics() const { return m_statistics; }

    void Hide() { m_isReady = false; } // until a frame has looked at what is there now
    bool isReady() const { return m_isReady; }
private:
    WorldView& ViewOf(const Camera& camera);
    void AwaitCard();
    void FollowLight(const Camera& camera, const WorldView& view);
    bool isLeading(const Camera& camera) const; // the light follows it
    bool Prepare(const Camera& camera);
    bool PrepareNext(const Camera& camera); // false: that was one piece, and there is more
    bool FitPicture() const;                // true when it had another size
    void AimAt(const Camera& camera) const;
    Vec2 SizeFor(const Camera& camera) const; // of what AimAt leads to, in pixels
    void DrawFlatShadows(const Sunlight::Movers& moving, const Mat4& toClip, float clouds);
    bool isDirect(const Camera& camera) const; // drawn where it is to be seen

    MeshPainter m_painter;
    Sunlight m_sunlight;
    ShiningFigures m_shining;
    Shader m_finish;
    mutable RenderTarget m_picture; // what is drawn instead of the window
    std::map<const Camera*, WorldView> m_views;
    void* m_drawn = nullptr; // tells when the last frame is
    bool m_isLit = false;    // in this frame
    bool m_isHidden = false, m_isReady = false, m_isWarm = false, m_isRising = false;
    DrawStatistics m_statistics;
};
} // namespace engine
