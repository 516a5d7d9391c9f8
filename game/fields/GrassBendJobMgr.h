#pragma once
#include <map>
#include <utility>
#include <vector>

#include "framework/Engine.h"

namespace game {
// Its children are grass and flowers. Those at somebody's feet lean away from him, and stand up when he has gone. Where the
// camera doesn't look, nothing bends.
class GrassBendJobMgr : public Component {
    COMPONENT(GrassBendJobMgr, Component, lerpSpd, radius)
public:
    void AddGrass(const Ref<SceneObject>& plant); // beside its children
    void AddRole(const Ref<SceneObject>& walker); // who is none of the game's people, such as a ball
protected:
    void OnStart() override;
    void OnFrame(float seconds) override;
private:
    struct Plant {
        Ref<SceneObject> object;
        Quat rest = engine::NO_TURN; // as it stands by itself
        bool isBent = false;
    };
    using Cell = std::pair<int, int>; // of a grid as wide as the reach

    Cell CellOf(Vec3 place) const;
    void FindWalkers();
    void FindBent(Vec3 feet);
    Vec3 LeanOf(Vec3 place) const; // away from whoever is near; 0: nobody is

    float lerpSpd = 3.5f, radius = 0.6f;
    std::vector<Plant> m_plants;
    std::map<Cell, std::vector<int>> m_cells;
    std::vector<int> m_bent;
    std::vector<Ref<SceneObject>> m_TrsRoles; // who walks in view
    std::vector<Ref<SceneObject>> m_others;
    std::vector<Vec3> m_feet;
    float m_untilLook = 0; // seconds
};
} // namespace game
