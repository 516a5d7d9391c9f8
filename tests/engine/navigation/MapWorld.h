#pragma once
#include <fstream>

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "engine/base/Clock.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/PathQuery.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

namespace engine {
// The first map as colliders: its ground, a wall along the edge of the walkable area, and a box for each building and
// tree.
class MapWorld {
public:
    MapWorld()
    {
        std::ifstream file("art/nature/map0.json");
        const auto map = nlohmann::json::parse(file);
        AddBox({40, -0.5f, -7}, {160, 1, 160}, 0, "Ground");
        for (const auto& edge : map.at("walk_edge")) {
            edges.emplace_back();
            for (const auto& point : edge)
                edges.back().emplace_back(point[0].get<float>(), 0, point[1].get<float>());
            for (std::size_t i = 0; i < edges.back().size(); ++i)
                AddWall(edges.back()[i], edges.back()[(i + 1) % edges.back().size()]);
        }
        for (const auto& building : map.at("buildings"))
            if (const std::string kind = building.at("kind"); kind == "factory" || kind == "store" || kind == "home")
                AddBox(PositionOf(building) + Vec3(0, 1.5f, 1.5f), {6, 3, 3}, building.at("yaw"), "Building");
        for (const auto& object : map.at("dressing"))
            if (object.at("model").get<std::string>().starts_with("tree_"))
                AddBox(PositionOf(object) + Vec3(0, 1, 0), {0.5f, 2, 0.5f}, object.at("yaw"), "Building");
    }

    // Even-odd rule: is the point within the outer edge of the walkable area?
    bool isInside(Vec3 point) const
    {
        bool isInside = false;
        const std::vector<Vec3>& edge = edges.front();
        for (std::size_t i = 0, j = edge.size() - 1; i < edge.size(); j = i++)
            if ((edge[i].z > point.z) != (edge[j].z > point.z) &&
                point.x < (edge[j].x - edge[i].x) * (point.z - edge[i].z) / (edge[j].z - edge[i].z) + edge[i].x)
                isInside = !isInside;
        return isInside;
    }

    std::vector<std::vector<Vec3>> edges;
private:
    static Vec3 PositionOf(const nlohmann::json& object)
    {
        return {object.at("at")[0].get<float>(), 0, object.at("at")[2].get<float>()};
    }
    static void AddBox(Vec3 middle, Vec3 size, float yaw, std::string_view layer)
    {
        SceneObject& box = SceneObject::Create(std::string(layer));
        box.SetLayer(layer);
        box.SetPosition(middle);
        box.SetAngles({0, yaw, 0});
        box.SetLocalScale(size);
        box.Add<BoxCollider>();
    }
    static void AddWall(Vec3 from, Vec3 to)
    {
        const Vec3 side = to - from;
        AddBox((from + to) / 2.f + Vec3(0, 1, 0), {0.1f, 2, glm::length(side)}, Yaw(side), "Building");
    }
};
} // namespace engine
