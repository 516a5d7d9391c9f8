#pragma once
#include <array>
#include <limits>
#include <map>
#include <unordered_map>
#include <vector>

#include "engine/base/Math.h"

namespace balance {
using engine::Vec2;

// Where people stand at a building: in front of it, where they deliver goods, and where they collect them.
struct Spot {
    Vec2 at{0}, entrance{0}, exit{0};
};

struct WorldNode;

// The positions of an island's buildings and forests, and the walking distances between them, around the water.
class IslandLayout {
public:
    explicit IslandLayout(int map);

    bool has(int building) const { return m_spots.contains(building); }
    const Spot& spot(int building) const;
    Vec2 entrance(int line) const { return m_woods[std::size_t(line)].entrance; } // of its forest
    const std::vector<Vec2>& sources(int line) const { return m_woods[std::size_t(line)].sources; }
    double distance(Vec2 from, Vec2 to) const; // metres
    double roadTo(int bay) const;              // metres that trucks drive there
private:
    struct Woods {
        Vec2 entrance{0};
        std::vector<Vec2> sources;
    };
    static constexpr int WIDE = 200, DEEP = 200; // squares of one metre

    int SquareOf(Vec2 place) const;
    Vec2 MiddleOf(int square) const
    {
        return m_corner + Vec2(float(square % WIDE) + 0.5f, float(square / WIDE) + 0.5f);
    }

    void PutWalls(const WorldNode& edge);
    void FindLand(int start);
    int NearestLand(Vec2 place) const;
    bool isClear(Vec2 from, Vec2 to) const;
    const std::vector<double>& DistancesTo(int target) const; // distances to the target in metres, by square

    Vec2 m_corner{std::numeric_limits<float>::infinity()}; // of the first square
    std::map<int, Spot> m_spots;
    std::map<int, double> m_roads; // by bay
    std::array<Woods, 2> m_woods;
    std::vector<char> m_isLand = std::vector<char>(WIDE * DEEP, true);
    static constexpr int UNKNOWN = -1;
    mutable std::vector<int> m_nearest = std::vector<int>(WIDE * DEEP, UNKNOWN); // nearest land, by square
    mutable std::unordered_map<std::int64_t, double> m_distances; // cached distances between two squares …
    mutable std::map<int, std::vector<double>> m_distancesTo;     // … and from all squares to one
};
} // namespace balance
