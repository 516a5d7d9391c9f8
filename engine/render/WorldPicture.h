#pragma once
#include <map>
#include <memory>

#include "engine/render/Render.h"
#include "engine/render/WorldView.h"

namespace engine {
// Draws the meshes of the world for one camera after the other. The first one that looks into the distance, or the main
// camera, leads the light.
class WorldPicture {
public:
    WorldPicture();

    void BeginFrame();
    void Draw(const Camera& camera);
    const DrawStatistics& statistics() const { return m_statistics; }
private:
    WorldView& ViewOf(const Camera& camera);
    void FollowLight(const Camera& camera, const WorldView& view);
    void AimAt(const Camera& camera) const;
    void CopyToWindow();

    MeshPainter m_painter;
    Sunlight m_sunlight;
    Shader m_copy;
    mutable RenderTarget m_small;   // what a slow device draws instead of the whole window
    std::map<const Camera*, WorldView> m_views;
    bool m_isLit = false;           // in this frame
    DrawStatistics m_statistics;
};
} // namespace engine
