#pragma once
#include <functional>
#include <vector>

#include "engine/render/MeshGroup.h"

namespace engine {
// All meshes that are to be seen. What stands still is touched only when it moves; what moves is looked at each frame
// and counts as still again after a while. The light hears when
// still things that throw shadows come or go.
struct MeshScene {
    struct Change {
        Vec3 middle;
        float radius;
        bool isAlike = false; // nothing is new there: it just hasn't been looked at
    };

    static void Add(MeshRenderer& renderer, CardModel& model);
    static void Remove(MeshRenderer& renderer, CardModel& model);
    static void Refresh(MeshRenderer& renderer, CardModel& model); // its tint or offset has changed

    static void Update();                     // once a frame, before anybody draws
    static int edition();                     // another one: the still things are others
    static std::vector<Change> TakeChanges(); // of still things, since the last call

    static const std::vector<MeshGroup*>& groups(); // what hides others comes first
    static void Join(CardModel& model);             // for CardModel
    static void Leave(CardModel& model);
};
} // namespace engine
