#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include <nlohmann/json_fwd.hpp>

#include "engine/assets/Assets.h"
#include "engine/scene/SceneObject.h"

namespace engine {
// A tree of objects that isn't part of the scene, but the original for copies. It is read from a JSON file:
//
//     { "name": "HireEmpPanel", "use": "ui/Dialog",
//       "components": [ { "class": "HireEmpPanel", "m_TxtCoin": "m_BtnGet/label", "m_Hint": null } ],
//       "children": [ { "name": "m_BtnGet", "use": "ui/PriceButton", "at": [0, -180] } ] }
//
// A node has name, use, tag, layer, active, at, turn, scale, components and children; other folders add keys with
// AddKey. A child with the name of a node in the used template extends that node. A class that is listed again
// overrides its values, unless it says "another": true. A node marked "template": true isn't built, but is a separate
// template.
//
// Reference fields are bound by name, with or without "m_": a node belongs to the nearest component above it that lists
// its name. Nodes inside a child's "use" are only found by path. A list takes all nodes with its name, or the children
// of a single one. A string is a name or path, which is looked up below the node, then below each of its parents; "."
// is the node itself. null means that the field is left empty on purpose.
class Template {
public:
    explicit Template(SceneObject& original) : m_original(&original) {} // takes ownership
    ~Template() { delete m_original; }
    Template(const Template&) = delete;
    Template& operator=(const Template&) = delete;

    const SceneObject& original() const { return *m_original; }

    // Reads an additional key of a node. Returns false for unknown keys. Called before the children are read.
    using Key = bool (*)(SceneObject& node, std::string_view key, const nlohmann::json& value);
    static void AddKey(Key key);
private:
    SceneObject* m_original;
};

template <> struct AssetKind<Template> {
    static std::unique_ptr<Template> Load(std::string_view name);
};

// Builds a template from text. Returns null if the text is broken as a whole. Single errors are logged and skipped.
std::unique_ptr<Template> ReadTemplate(std::string_view text, std::string_view name);

// Copies an object; all hooks run inside the call. If the original is live, only its listed fields are copied.
SceneObject& Instantiate(const Asset<Template>& original, Ref<SceneObject> parent = {}, Keep placement = Keep::Local);
SceneObject& Instantiate(const SceneObject& original, Ref<SceneObject> parent = {}, Keep placement = Keep::Local);

template <class T> T& Instantiate(const Ref<T>& original, Ref<SceneObject> parent = {}, Keep placement = Keep::Local);
} // namespace engine

#include "engine/scene/Template.inl"
