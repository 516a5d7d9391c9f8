#pragma once
#include <memory>
#include <vector>

#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>

#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"

struct rcCompactHeightfield;
struct rcContext;
struct rcHeightfield;

// For the files of this folder only.
namespace engine {
// A map of where one can walk, drawn square by square. It looks at the scene only when it is made.
class WalkMap {
public:
    explicit WalkMap(const ScanOptions& options);
    ~WalkMap();

    void Draw(int threads); // once, from any thread
    bool isEmpty() const { return m_surfaces.empty(); }
    const dtNavMesh& mesh() const { return *m_mesh; }
    dtNavMesh& mesh() { return *m_mesh; }
    const dtNavMeshQuery& query() const { return *m_query; }
    std::uint16_t island(dtPolyRef polygon) const; // the flag of all that can be reached from there
    float radius() const { return m_options.radius; }
private:
    struct Square {
        Vec3 low, high;
        int x, z;
    };
    struct Cut { // what an obstacle takes away: an outline seen from above
        std::vector<Vec3> outline;
        float low, high;
    };
    struct Drawn { // a finished square, in Detour's form
        unsigned char* data = nullptr;
        int size = 0;
    };

    Square SquareAt(int number) const;
    void CollectCuts();
    void AddCut(const std::vector<Vec3>& points);
    Drawn DrawSquare(const Square& square) const;
    void Add(const Drawn& drawn);
    void NumberIslands();
    void AddGround(rcContext& context, rcHeightfield& field) const;

    ScanOptions m_options;
    std::uint32_t m_ground, m_obstacles; // layer masks
    std::vector<SolidShape> m_surfaces;
    std::vector<Cut> m_cuts;
    Vec3 m_low{INFINITY}, m_high{-INFINITY};
    int m_columns = 0, m_rows = 0;
    dtNavMesh* m_mesh;
    dtNavMeshQuery* m_query;
};

WalkMap* CurrentWalkMap(); // null before the first scan
} // namespace engine
