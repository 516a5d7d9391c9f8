#include "engine/render/ModelNodes.h"

#include <algorithm>

#include <nlohmann/json.hpp>

#include "engine/render/MeshRenderer.h"

namespace engine {
namespace {
SceneObject& ChildNamed(SceneObject& parent, const std::string& name)
{
    for (int i = 0; i < parent.childCount(); ++i)
        if (parent.child(i).name() == name)
            return parent.child(i);
    return SceneObject::Create(name, parent);
}

void Place(SceneObject& object, const JointPose& pose)
{
    object.SetLocalPosition(pose.position);
    object.SetLocalRotation(pose.rotation);
    object.SetLocalScale(pose.scale);
}

// Whether this node represents the model itself.
bool isModel(const Model& model, const ModelNode& node) { return node.parent < 0 && node.name == model.name; }

// Adds a box collider of the node's scale, with the node's origin in the middle of its bottom.
void AddBlock(SceneObject& object)
{
    const ComponentClass* const type = Classes<Component>::Find("BoxCollider");
    if (!type || !object.components().empty())
        return;
    object.SetLayer("Building");
    Component& block = object.Attach(*type);
    if (const Field* const center = type->fields->find("center"))
        *static_cast<Vec3*>(center->In(type->address(block))) = {0, 0.5f, 0};
}

void AddJoints(SceneObject& node, const Skeleton& skeleton)
{
    std::vector<Mat4> places;
    for (const Skeleton::Joint& joint : skeleton.joints)
        places.push_back(childMatrix(joint.parent < 0 ? Mat4(1) : places[std::size_t(joint.parent)], joint.rest));
    for (int i = 0; i < int(places.size()); ++i) {
        if (std::ranges::find(skeleton.joints, i, &Skeleton::Joint::parent) != skeleton.joints.end())
            continue;
        SceneObject& end = ChildNamed(node, skeleton.joints[std::size_t(i)].name);
        end.SetLocalPosition(Vec3(places[std::size_t(i)][3]));
        end.SetLocalRotation(glm::quat_cast(places[std::size_t(i)]));
    }
}
} // namespace

void AddModelNodes(SceneObject& node, std::string_view modelName)
{
    const Asset<Model> model = Assets::Load<Model>(modelName);
    std::vector<SceneObject*> objects;
    for (const ModelNode& own : model->nodes) {
        SceneObject& parent = own.parent < 0 ? node : *objects[std::size_t(own.parent)];
        objects.push_back(isModel(*model, own) ? &node : &ChildNamed(parent, own.name));
        if (objects.back() != &node)
            Place(*objects.back(), own.pose);
        if (own.name.starts_with("Solid"))
            AddBlock(*objects.back());
    }
    for (const ModelPart& part : model->parts) {
        SceneObject& object = *objects[std::size_t(part.node)];
        object.FindOrAdd<MeshRenderer>().SetModel(model, model->nodes[std::size_t(part.node)].name);
    }
    AddJoints(node, model->skeleton);
}

bool ReadModelKey(SceneObject& node, std::string_view key, const nlohmann::json& value)
{
    if (key != "model" || !value.is_string())
        return false;
    AddModelNodes(node, value.get_ref<const std::string&>());
    return true;
}
} // namespace engine
