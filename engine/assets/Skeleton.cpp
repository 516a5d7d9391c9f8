#include "engine/assets/Skeleton.h"

#include <algorithm>

#include "engine/assets/Model.h"

namespace engine {
int Skeleton::find(std::string_view name) const
{
    const auto joint = std::ranges::find(joints, name, &Joint::name);
    return joint == joints.end() ? -1 : int(joint - joints.begin());
}

std::vector<int> Skeleton::Below(std::string_view name) const
{
    std::vector<int> below;
    const int first = find(name);
    for (int i = first; first >= 0 && i < int(joints.size()); ++i)
        if (i == first || std::ranges::find(below, joints[std::size_t(i)].parent) != below.end())
            below.push_back(i);
    return below;
}

std::unique_ptr<Skeleton> AssetKind<Skeleton>::Load(std::string_view name)
{
    const Asset<Model> figure = Assets::Load<Model>(name);
    const bool isPlaceholder = figure->name.empty(); // its model is missing, which has been logged
    return figure->skeleton.joints.empty() && !isPlaceholder ? nullptr : std::make_unique<Skeleton>(figure->skeleton);
}
} // namespace engine
