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
    struct ShadowArea { // around a moving object with a shadow of its own
        Vec3 middle{0};
        float radius = 1;
        float spot = -1; // size of the dark spot below it; -1: none
    };

    explicit Sunlight(MeshPainter& painter);

    using CasterLists = std::array<const DrawList*, 4>;

    // Updates all maps for one view. The lists hold the moving objects.
    void Update(const View& view, const CasterLists& moving, const std::vector<ShadowArea>& areas);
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
    bool UpdateRegion(const View& view); // true when the maps are new and empty
    void CoverRegion();
    void FitSunMap();
    void UpdateStaticArea(const LightQueue::Change& change);
    Tiles TilesIn(const View& view) const;
    bool UpdateTiles(const View& view, int maximum); // false if there was nothing to do
    void FitTiles(const View& view);
    void InvalidateTiles(const LightQueue::Change& change, bool depths, bool softness);
    Tile& TileAt(glm::ivec2 place);
    Tiles WithoutDepths(glm::ivec2 from, glm::ivec2 end);
    void DrawDepths(const Tiles& tiles);
    void SoftenTile(glm::ivec2 place);
    void DrawMoving(const View& view, const CasterLists& moving);
    void SoftenMoving(const std::vector<ShadowArea>& areas);
    void Soften(const RenderTarget& to, Vec4 place, glm::ivec4 part, Vec3 darkSpot);
    float ground() const { return m_queue.region().ground; }
    Vec2 OnMap(Vec3 point) const { return m_sunMap * Vec4(point, 1); }

    MeshPainter& m_painter;
    Shader m_soften;
    std::unique_ptr<FloorLight> m_floor; // not on slow devices
    Texture m_caustics;
    RenderTarget m_still, m_moving, m_stillSoft, m_movingSoft;
    LightQueue m_queue;
    Vec3 m_box{1}; // world size of the static maps, seen from the sun
    Vec4 m_staticLimits{0, 0, 1, 1};
    Mat4 m_sunMap{1};
    glm::mat3 m_mapToGround{1}; // from map coordinates to x, z and depth on the ground
    Vec4 m_movingMap{0, 0, 1, 1};
    std::vector<Tile> m_tiles; // as many as are in view at once: the maps wrap around
    glm::ivec2 m_columns{8};   // columns and rows of tiles
    GlObject m_samplers[6];
};
} // namespace engine
