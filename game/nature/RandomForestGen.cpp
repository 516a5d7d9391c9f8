#include "game/nature/RandomForestGen.h"

#include <cmath>
#include <numbers>

#include "engine/scene/Template.h"
#include "framework/core/RandomHelper.h"

namespace game {
bool Element::CanPlace() const { return RandomHelper::Range(1, 10) < density; }

const std::string& Element::GetRandom() const { return PickOne(models); }

void RandomForestGen::OnStart()
{
    if (m_GrowsAtStart)
        Generate();
}

void RandomForestGen::Clean()
{
    for (const Ref<SceneObject>& made : m_ObjGenerated)
        if (made)
            made->Destroy();
    m_ObjGenerated.clear();
}

// Places an object with a random direction and a slight tilt.
SceneObject& RandomForestGen::Place(const Element& element, float smallest, float largest)
{
    constexpr float LEAN = 5;
    const std::string& model = element.GetRandom();
    const auto original = engine::ReadTemplate(R"({ "model": ")" + model + R"(" })", model);
    SceneObject& made = Instantiate(original->original(), genRoot ? Ref<SceneObject>(genRoot) : Ref(object()));
    made.SetAngles(
        {RandomHelper::Range(0.0f, LEAN), RandomHelper::Range(0.0f, 360.0f), RandomHelper::Range(0.0f, LEAN)});
    made.SetLocalScale(RandomHelper::Range(smallest, largest));
    m_ObjGenerated.emplace_back(made);
    return made;
}

void RandomForestGen::Generate()
{
    if (elements.empty())
        return;
    Clean();
    const int spacing = std::max(1, elementSpacing);
    const float offset = float(spacing) / 3;
    const Vec3 corner = position() - Vec3(size.x, 0, size.y) / 2.0f;
    for (int x = 0; x < int(size.x); x += spacing)
        for (int z = 0; z < int(size.y); z += spacing)
            for (const Element& element : elements)
                if (element.CanPlace())
                    Place(element, 0.8f, 1.2f)
                        .SetPosition(corner + Vec3(float(x) + RandomHelper::Range(-offset, offset), 0,
                                                   float(z) + RandomHelper::Range(-offset, offset)));
}

void RandomForestGen::CreateOre()
{
    constexpr float RADIUS = 12, NARROW = 0.6f, DEPTH = -2.328f;
    Clean();
    for (int i = 0; i < pointCount && elements.size() > 1; ++i) {
        const float reach = RADIUS * std::sqrt(RandomHelper::Range(0.0f, 1.0f)); // evenly distributed over the disc
        const float angle = RandomHelper::Range(0.0f, 2 * std::numbers::pi_v<float>);
        Place(elements[1], 0.7f, 1.1f)
            .SetLocalPosition({NARROW * reach * std::cos(angle), DEPTH, reach * std::sin(angle)});
    }
}
} // namespace game
