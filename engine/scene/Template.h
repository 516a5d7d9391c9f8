#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include <nlohmann/json_fwd.hpp>

#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

namespace engine {
// A tree of objects that isn't part of the scene: the original for copies. It comes from a JSON file:
//
//     { "name": "HireEmpPanel", "use": "ui/Dialog",
//       "components": [ { "class": "HireEmpPanel", "m_TxtCoin": "m_BtnGet/label", "m_Hint": null } ],
//       "children": [ { "name": "m_BtnGet", "use": "ui/PriceButton", "at": [0, -180] } ] }
//
// A node has name, use, tag, layer, active, at, turn, scale, components, children; other folders add keys with AddKey.
// A child named like a node of the used template extends that node; a class listed again overrides its values, unless it
// says "another": true. A node marked "template": true isn't built, but is an original of its own.
//
// A reference field binds by name, with or without "m_": a node belongs to the nearest component above it that lists its
// name, and nodes inside a child's "use" are reached only by a path. A list takes all nodes of its name, or the children of
// the one. A text is a path from the own node ("." is the node itself), or else the name of a thing further out. null means
// left out on purpose.
class Template {
public:
    explicit Template(SceneObject& original) : m_original(&original) {} // takes it over
    ~Template() { delete m_original; }
    Template(const Template&) = delete;
    Template& operator=(const Template&) = delete;

    const SceneObject& original() const { return *m_original; }

    // Understands one more key of a node; false leaves it to the others. Called before children are read.
    using Key = bool (*)(SceneObject& node, std::string_view key, const nlohmann::json& value);
    static void AddKey(Key key);
private:
    SceneObject* m_original;
};

template <> struct AssetKind<Template> {
    static std::unique_ptr<Template> Load(std::string_view name);
};

// Builds a template from text; null, with log lines, when it is broken as a whole. Single faults are logged and left out.
std::unique_ptr<Template> ReadTemplate(std::string_view text, std::string_view name);

// Copies, with all hooks run inside the call. A live original gives its listed fields; everything else starts afresh.
SceneObject& Instantiate(const Asset<Template>& original, Ref<SceneObject> parent = {}, Keep placement = Keep::Local);
SceneObject& Instantiate(const SceneObject& original, Ref<SceneObject> parent = {}, Keep placement = Keep::Local);

template <class T> T& Instantiate(const Ref<T>& original, Ref<SceneObject> parent = {}, Keep placement = Keep::Local);
} // namespace engine

#include "engine/scene/Template.inl"
