#pragma once
#include <atomic>
#include <memory>
#include <vector>

#include "engine/navigation/PathMesh.h"
#include "engine/physics/Physics.h"

// For the files of this folder only.
namespace engine {
// A map of where one can walk, drawn square by square. It looks at the scene only when it is made.
class WalkMap {
public:
    explicit WalkMap(const ScanOptions& options);

    bool DrawOn(); // from any thread, again and again; false when all is drawn
    bool isEmpty() const { return m_surfaces.empty(); }
    PathMesh& mesh() const { return *m_mesh; }
    float radius() const { return m_options.radius; }
private:
    bool DrawSquare();   // the next one; false when there is none left
    bool FinishSquare(); // a little further; false when the latest lacks nothing
    PathMesh::Square SquareAt(int number) const;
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
    std::unique_ptr<PathMesh> m_mesh;
    std::vector<std::shared_ptr<PathMesh::Drawn>> m_drawn;
    std::atomic<int> m_next = 0; // square
};

WalkMap* CurrentWalkMap(); // null before the first scan
} // namespace engine
