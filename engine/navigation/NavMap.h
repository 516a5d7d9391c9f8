#pragma once
#include <atomic>
#include <memory>
#include <vector>

#include "engine/navigation/NavMesh.h"
#include "engine/physics/Physics.h"

// Only for the files in this folder.
namespace engine {
// A map of walkable ground, built square by square. Only the constructor reads the scene.
class NavMap {
public:
    explicit NavMap(const ScanOptions& options);

    bool ContinueBuilding(); // builds the next part, on any thread; false when the map is complete
    bool isEmpty() const { return m_surfaces.empty(); }
    NavMesh& mesh() const { return *m_mesh; }
    float radius() const { return m_options.radius; }
private:
    bool BuildNextSquare(); // the next one; false when there is none left
    bool FinishSquare();    // continues the latest one; false if it is complete
    NavMesh::Square SquareAt(int number) const;
    void CollectGround();
    void CollectCuts();
    void AddCut(const std::vector<Vec3>& points);

    ScanOptions m_options;
    std::uint32_t m_ground, m_obstacles; // layer masks
    std::vector<SolidShape> m_surfaces;
    Ground m_floor;
    std::vector<Cut> m_cuts;
    Vec3 m_low{INFINITY}, m_high{-INFINITY};
    int m_columns = 0, m_rows = 0;
    std::unique_ptr<NavMesh> m_mesh;
    std::vector<std::shared_ptr<NavMesh::BuiltSquare>> m_built;
    std::atomic<int> m_next = 0; // the next square
};

NavMap* currentNavMap(); // null before the first scan
} // namespace engine
