#pragma once
#include <array>
#include <memory>
#include <vector>

#include "engine/render/FloorLight.h"
#include "engine/render/LightQueue.h"

namespace engine {
// The one sun, its shadows, and the light that the ground gives back. What stands still is worked out once, and again
// where something changes; what moves is drawn anew in each frame, in a smaller map that follows the view.
class Sunlight {
public:
    struct View : LightQueue::View {
        std::vector<Vec3> corners; // of the ground that is to be seen
    };
    struct Foot {
        Vec3 middle{0};              // of a moving thing
        float radius = 1, spot = -1; // spot: size of the dark spot below it; -1: none
        float ground = 0;
    };

    explicit Sunlight(MeshPainter& painter);

    using Movers = std::array<const DrawList*, 3>;

    // Brings all maps up to date for one view; the lists hold what moves.
    void Update(const View& view, const Movers& moving, const std::vector<Foot>& feet);
    bool Prepare(const View& view); // a piece of what a hidden view will need; false: there may be more
    PassInputs inputs(const Mat4& camera, float seconds) const;
    Mat4 Flatten() const; // lays a thing down where its shadow falls on the ground
private:
    struct Tile { // of the still maps
        glm::ivec2 place{-1};
        bool hasDepths = false, isSoft = false;
    };
    struct Tiles {
        glm::ivec2 from, end;
    };
    bool FollowRegion(const View& view); // true when the maps are new and empty
    void Cover();
    void AimSun();
    void Settle(const LightQueue::Change& change);
    Tiles TilesIn(const View& view) const;
    bool ShowTiles(const View& view, int most); // false when there was nothing to do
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
    Vec3 m_box{1}; // what the still maps hold at once, in the sun's eyes
    Vec4 m_rim{0, 0, 1, 1};
    Mat4 m_sunMap{1};
    glm::mat3 m_lie{1}; // a place in the map to x, z and depth on the ground
    Vec4 m_near{0, 0, 1, 1};
    std::vector<Tile> m_tiles; // as many as are seen at once: the maps go with the view
    glm::ivec2 m_columns{8};   // and rows of them
    CardId m_samplers[6];
};
} // namespace engine
