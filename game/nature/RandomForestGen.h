#pragma once
#include <string>
#include <vector>

#include "framework/Engine.h"

namespace game {
// A kind of object to scatter.
struct Element {
    std::string name;
    int density = 1;                 // 1: never, 10: everywhere
    std::vector<std::string> models; // one is picked at random each time
    RECORD(Element, name, density, models)

    bool CanPlace() const;
    const std::string& GetRandom() const;
};

// Scatters plants and rocks over a rectangle, on a grid with random offsets, or over a disc. Each run replaces the
// objects of the previous one.
class RandomForestGen : public Component {
    COMPONENT(RandomForestGen, Component, genRoot, size, elementSpacing, elements, pointCount, m_GrowsAtStart)
public:
    void Generate();
    void CreateOre(); // uses the second element
    void Clean();
    int count() const { return int(m_ObjGenerated.size()); }
protected:
    void OnStart() override;
private:
    SceneObject& Place(const Element& element, float smallest, float largest);

    Maybe<SceneObject> genRoot; // parent of the new objects; by default the component's own object
    Vec2 size{1};               // in metres
    int elementSpacing = 3;     // of the grid, in metres
    std::vector<Element> elements;
    int pointCount = 0; // on the disc
    bool m_GrowsAtStart = false;
    std::vector<Ref<SceneObject>> m_ObjGenerated;
};
} // namespace game
