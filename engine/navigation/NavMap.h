#pragma once
#include <atomic>
#include <memory>
#include <vector>

#include "engine/navigation/NavMesh.h"
#include "engine/physics/Physics.h"

// Only for the files in this folder.
namespace engine {
// A map of walkable ground, built tile by tile. Only the constructor reads the scene.
class NavMap {
public:
    explicit NavMap(const ScanOptions& options);

    bool ContinueBuilding(); // builds the next part, on any thread; false when the map is complete
    bool isEmpty() const { return m_shapes.empty(); }
    NavMesh& mesh() const { return *m_mesh; }
    float radius() const { return m_options.radius; }
private:
    bool BuildNextTile(); // false when there is none left
    bool ContinueTile();  // continues the latest one; false if it is complete
    NavMesh::Tile TileAt(int number) const;
    void CollectTriangles();
    void CollectCuts();
    void AddCut(const std::vector<Vec3>& points);

    ScanOptions m_options;
    std::uint32_t m_groundLayers, m_obstacleLayers; // as masks
    std::vector<SolidShape> m_shapes;
    GroundTriangles m_triangles;
    std::vector<Cut> m_cuts;
    Vec3 m_low{INFINITY}, m_high{-INFINITY};
    int m_columns = 0, m_rows = 0;
    std::unique_ptr<NavMesh> m_mesh;
    std::vector<std::shared_ptr<NavMesh::BuiltTile>> m_built;
    std::atomic<int> m_nextTile = 0;
};

NavMap* currentNavMap(); // null before the first scan
} // namespace engine
