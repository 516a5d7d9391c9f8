#pragma once
#include <string>
#include <vector>

#include "framework/Engine.h"

namespace game {
// Something that a generator scatters.
struct Element {
    std::string name;
    int density = 1;                 // 1: never, 10: everywhere
    std::vector<std::string> models; // one of these each time
    RECORD(Element, name, density, models)

    bool CanPlace() const;
    const std::string& GetRandom() const;
};

// Scatters plants and rocks over a rectangle, a little off a grid, or over a disc. What it has made is gone with its
// next turn.
class RandomForestGen : public Component {
    COMPONENT(RandomForestGen, Component, genRoot, size, elementSpacing, elements, pointCount, m_GrowsAtStart)
public:
    void Generate();
    void CreateOre(); // of the second element
    void Clean();
    int count() const { return int(m_ObjGenerated.size()); }
protected:
    void OnStart() override;
private:
    SceneObject& Place(const Element& element, float smallest, float largest);

    Maybe<SceneObject> genRoot; // absent: its own object
    Vec2 size{1};               // in metres
    int elementSpacing = 3;     // of the grid
    std::vector<Element> elements;
    int pointCount = 0; // on the disc
    bool m_GrowsAtStart = false;
    std::vector<Ref<SceneObject>> m_ObjGenerated;
};
} // namespace game
