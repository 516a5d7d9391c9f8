#pragma once
#include <array>
#include <memory>
#include <vector>

#include "engine/render/FloorLight.h"
#include "engine/render/LightQueue.h"

namespace engine {
// The sun, its shadows, and the light that the ground reflects. Shadows of static objects are computed once, and again
// where something changes. Those of moving objects are drawn in each frame, into a smaller map that follows the view.
class Sunlight {
public:
    struct View : LightQueue::View {
        std::vector<Vec3> corners; // of the visible ground
    };
    struct Foot {
        Vec3 middle{0};              // of a moving object
        float radius = 1, spot = -1; // spot: size of the dark spot below it; -1: none
        float ground = 0;
    };

    explicit Sunlight(MeshPainter& painter);

    using Movers = std::array<const DrawList*, 4>;

    // Updates all maps for one view. The lists hold the moving objects.
    void Update(const View& view, const Movers& moving, const std::vector<Foot>& feet);
    bool Prepare(const View& view); // does one step for a hidden view; false: there may be more
    PassInputs inputs(const Mat4& camera, float seconds) const;
    Mat4 Flatten() const; // projects an object onto the ground, where its shadow falls
private:
    struct Tile { // of the static maps
        glm::ivec2 place{-1};
        bool hasDepths = false, isSoft = false;
    };
    struct Tiles {
        glm::ivec2 from, end;
    };
    bool FollowRegion(const View& view); // true when the maps are new and empty
    void Cover();
    void AimSun();
    void UpdateStaticArea(const LightQueue::Change& change);
    Tiles TilesIn(const View& view) const;
    bool ShowTiles(const View& view, int most); // false if there was nothing to do
    void FitTiles(const View& view);
    void ForgetTiles(const LightQueue::Change& change, bool depths, bool softness);
    Tile& TileAt(glm::ivec2 place);
    Tiles WithoutDepths(glm::ivec2 from, glm::ivec2 end);
    void DrawDepths(const Tiles& tiles);
    void SoftenTile(glm::ivec2 place);
    void DrawMoving(const View& view, const Movers& moving);
    void SoftenMoving(const std::vector<Foot>& feet);
    void Soften(const RenderTarget& to, Vec4 place, glm::ivec4 part, Vec3 foot);
    float ground() const { return m_queue.region().ground; }
    Vec2 OnMap(Vec3 point) const { return m_sunMap * Vec4(point, 1); }

    MeshPainter& m_painter;
    Shader m_soften;
    std::unique_ptr<FloorLight> m_floor; // not on slow devices
    Texture m_ripples;
    RenderTarget m_still, m_moving, m_stillSoft, m_movingSoft;
    LightQueue m_queue;
    Vec3 m_box{1}; // world size of the static maps, seen from the sun
    Vec4 m_rim{0, 0, 1, 1};
    Mat4 m_sunMap{1};
    glm::mat3 m_mapToGround{1}; // from map coordinates to x, z and depth on the ground
    Vec4 m_near{0, 0, 1, 1};
    std::vector<Tile> m_tiles; // as many as are in view at once: the maps wrap around
    glm::ivec2 m_columns{8};   // columns and rows of tiles
    GlObject m_samplers[6];
};
} // namespace engine
