#pragma once
#include <map>
#include <utility>
#include <vector>

#include "framework/Engine.h"

namespace game {
// Its children are grass and flowers. They lean away from the feet of characters, and straighten up afterwards.
// Characters out of view have no effect.
class GrassBendJobMgr : public Component {
    COMPONENT(GrassBendJobMgr, Component, lerpSpd, radius)
public:
    void AddGrass(const Ref<SceneObject>& plant); // in addition to its children
    void AddRole(const Ref<SceneObject>& walker); // for things that aren't characters, such as a ball
protected:
    void OnStart() override;
    void OnFrame(float seconds) override;
private:
    struct Plant {
        Ref<SceneObject> object;
        Quat rest = engine::NO_ROTATION; // when nothing bends it
        bool isBent = false;
    };
    using Cell = std::pair<int, int>; // of a grid; a cell is as wide as `radius`

    Cell CellOf(Vec3 place) const;
    void FindWalkers();
    void AddBentPlants(Vec3 feet);
    Vec3 BendAxisAt(Vec3 place) const; // the axis to lean away from nearby feet; 0: there are none

    float lerpSpd = 3.5f, radius = 0.6f;
    std::vector<Plant> m_plants;
    std::map<Cell, std::vector<int>> m_cells;
    std::vector<int> m_bent;
    std::vector<Ref<SceneObject>> m_TrsRoles; // everyone who walks in view
    std::vector<Ref<SceneObject>> m_extraWalkers;
    std::vector<Vec3> m_feet;
    float m_untilSearch = 0; // seconds
};
} // namespace game
