#pragma once
#include <optional>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "game/roles/RoleBaseCtrller.h"

// Two tools for scenes in which developers test paths.
namespace game {
// The A key sends a character through a list of points.
class TestPath : public Component {
    COMPONENT(TestPath, Component, lstVecs, role)
protected:
    void OnStart() override { role->Register(false); }
    void OnFrame(float seconds) override;
private:
    std::vector<Vec3> lstVecs;
    Ref<RoleBaseCtrller> role;
};

// Shows the direction to a target out of view at the border of a canvas.
class FindTest : public Component {
    COMPONENT(FindTest, Component, canvas, find, player, target, targetOffset)
public:
    // Where the line from a to b crosses the one from c to d; touching doesn't count.
    static std::optional<Vec2> SegmentsInterPoint(Vec2 a, Vec2 b, Vec2 c, Vec2 d);
protected:
    void OnLateFrame(float seconds) override;
private:
    Ref<engine::RectTransform> canvas;
    Ref<engine::RectTransform> find; // the pointer
    Maybe<SceneObject> player;       // none: the current player
    Ref<SceneObject> target;
    float targetOffset = 0; // aims this many metres short of the target
};
} // namespace game
