#include "game/debug/ObjectTree.h"

#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/scene/Scene.h"
#include "game/hometown/HometownMgr.h"
#include "game/records/BattleInfoMgr.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/records/WorldInfoMgr.h"

namespace game {
using engine::Field, engine::FieldKind;

static std::string NameOf(const Object* target)
{
    if (const auto* const component = dynamic_cast<const Component*>(target))
        return component->object().name();
    const auto* const object = dynamic_cast<const SceneObject*>(target);
    return object ? object->name() : target ? std::string(ClassName(*target)) : "-";
}

static std::string ValueOf(const Field& field, const void* owner)
{
    if (field.type->kind == FieldKind::Reference)
        return ">" + NameOf(field.type->target(field.In(owner)));
    if (field.type->kind == FieldKind::Enum)
        return std::string(field.type->names().TextOf(field.type->number(field.In(owner))));
    engine::FieldList alone;
    alone.Add(field.name, field.offset, *field.type);
    std::string text;
    WriteJson(text, owner, alone); // {"name":value}
    return text.substr(field.name.size() + 4, text.size() - field.name.size() - 5);
}

static void Write(std::string& to, const SceneObject& object, int depth, int deepest, bool hasFields)
{
    const std::string margin(std::size_t(depth) * 2, ' ');
    to += margin + object.name() + (object.isActive() ? "" : " (off)");
    if (hasFields)
        to += Format(" at {0:0.##}, {1:0.##}, {2:0.##}", object.position().x, object.position().y, object.position().z);
    to += '\n';
    for (const auto& component : object.components()) {
        if (!hasFields)
            break;
        to += Format("{0}  [{1}]{2}", margin, component->type().name, component->isEnabled() ? "" : " (off)");
        const void* const fields = component->type().address(*component);
        for (const Field& field : *component->type().fields)
            to += Format(" {0}={1}", field.name, ValueOf(field, fields));
        to += '\n';
    }
    for (int i = 0; depth < deepest && i < object.childCount(); ++i)
        Write(to, object.child(i), depth + 1, deepest, hasFields);
}

template <class T> static std::string Document(const T& record)
{
    return nlohmann::ordered_json::parse(engine::WriteJson(record)).dump(2) + "\n";
}

std::string ObjectTree(std::string_view name)
{
    constexpr int ALL = 1000, FEW = 1;
    if (name == "GameData")
        return Document(PlayerInfoMgr::data());
    if (name == "WorldData")
        return Document(WorldInfoMgr::data());
    if (name == "BattleData")
        return Document(BattleInfoMgr::data());
    if (name == "HometownData")
        return Document(HometownInfoMgr::data());
    std::string text;
    for (const Ref<SceneObject>& root : engine::Scene::roots()) {
        if (name.empty()) {
            Write(text, *root, 0, FEW, false);
            continue;
        }
        const Ref<SceneObject> found = root->name() == name ? root : root->FindChild(name);
        if (found) {
            Write(text, *found, 0, ALL, true);
            break;
        }
    }
    return text;
}
} // namespace game
